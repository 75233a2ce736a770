// The question before a famous person costs the hero gold.
#pragma once

#include "Classes/common/question.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// `setting` is where his profile keeps that he is not to be asked again. He can say so with either answer.
void askToSpend(unsigned gold, const XString& question, const char* yes, const XString& setting,
                const Agreed& agreed);

}  // namespace Tarnhold
