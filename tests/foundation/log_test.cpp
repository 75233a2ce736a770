// Log lines of every length leave whole.
#include "foundation/log.h"

#include <gtest/gtest.h>

#include <string>

TEST(Log, WritesLinesOfAnyLengthWhole) {
    for (size_t length : {0, 1, 509, 510, 511, 512, 513, 70000}) {
        std::string text(length, 'x');
        testing::internal::CaptureStderr();
        logLine("%s", text.c_str());
        EXPECT_EQ(testing::internal::GetCapturedStderr(), text + "\n") << length;
    }
}

TEST(Log, MessageBoxNamesItsTitle) {
    testing::internal::CaptureStderr();
    showMessageBox("100% broken", nullptr);
    showMessageBox("text", "Assert error");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "[] 100% broken\n[Assert error] text\n");
}
