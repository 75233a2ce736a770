// Who plays on a desktop, for a server that many play on.
#include "host/home_account.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

using Words = std::pair<XString, XString>;

Words wordsOf(const std::filesystem::path& home) {
    const auto [name, password] = accountOf(home.c_str());
    return {name, password};
}

TEST(HomeAccounts, EachHomeHasItsOwnAndAnOlderOneKeepsWhatItHad) {
    const std::filesystem::path folder = testing::TempDir() + "accounts_" + std::to_string(getpid());
    const Words lin = wordsOf(folder / "lin"), mei = wordsOf(folder / "mei");
    EXPECT_TRUE(!lin.first.IsEmpty() && !lin.second.IsEmpty());
    EXPECT_TRUE(lin.first != mei.first && lin.second != mei.second);
    EXPECT_EQ(wordsOf(folder / "lin"), lin);

    create_directory(folder / "old");
    std::ofstream(folder / "old/password") << "sesame";
    for (int start = 0; start < 2; ++start)
        EXPECT_EQ(wordsOf(folder / "old"), Words("player", "sesame"));
    std::filesystem::remove_all(folder);
}

}  // namespace
