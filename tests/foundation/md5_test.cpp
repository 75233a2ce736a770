// MD5 against known digests, at the lengths where its padding changes.
#include "foundation/md5.h"

#include <gtest/gtest.h>

TEST(Md5, GivesTheKnownDigestsHoweverTheBytesAreCut) {
    const std::pair<std::string, const char*> cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"abc", "900150983cd24fb0d6963f7d28e17f72"},
        {std::string(55, '\xe9'), "30abf1207e5a04797210e373fb6172f4"},
        {std::string(56, '\xe9'), "5cafc859052b4ab6cfd36829c3f5433f"},
        {std::string(64, '\xe9'), "231d36e96e93f3d5b002c95012ec74c4"},
        {std::string(1000, '\xe9'), "5bbd330398aec2e7d0ebcfa68068ec64"},
    };
    for (const auto& [bytes, digest] : cases) {
        const size_t third = bytes.size() / 3;
        EXPECT_STREQ(Md5().add(bytes).hex(), digest);
        EXPECT_STREQ(Md5().add(bytes.substr(0, third)).add(bytes.substr(third)).hex(), digest);
    }
}
