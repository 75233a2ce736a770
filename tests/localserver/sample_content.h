// Tests that go by the numbers of the sample data.
#pragma once

#include "Classes/att/attribute_content.h"
#include "foundation/content.h"
#include "tests/att/record_test.h"

namespace localserver {

class SampleContent : public testing::Test {
protected:
    SampleContent() {
        theAtt.unload();
        setContentReader([](const char* name, const char*, bool) {
            return readDiskFile(XString(SAMPLE_CONTENT "/") + name);
        });
        theAtt.initGlobalDatabase();
    }
    ~SampleContent() override {
        setContentReader(nullptr);
        theAtt.unload();
    }
};

}  // namespace localserver
