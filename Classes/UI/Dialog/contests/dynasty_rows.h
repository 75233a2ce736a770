// The rows of the dynasty war's dialog: a place among the best of a side, and a line of what happens.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// "sort_wofang_unit" and "sort_difang_unit", with the tags of SortUnitCtl. Places count from 0.
class SortDynastyUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    void SetIndex(unsigned place, const XString& name, unsigned points);
    void SetDefaultIndex(unsigned place);  // nobody holds it

private:
    void fill(unsigned place, const XString& name, const XString& points);
};

// "dynasty_message_unit". It is as high as its text needs.
class MessageDynastyUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    void show(int kind, const XString& text);
};

}  // namespace Tarnhold
