// Who may use whom: a file includes headers of its own room and of those before it, and none of those after.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>

#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

constexpr struct Room {
    std::string_view folder;
    int height;  // equal ones know each other
} kRooms[] = {
    {"foundation/", 0},        {"engine/", 1},
    {"Classes/common/", 2},    {"Classes/att/", 3},
    {"Classes/netpkt/", 4},    {"Classes/files/", 5},
    {"Classes/map/", 6},       {"Classes/unit/", 6},
    {"Classes/subject/", 6},   {"Classes/rules/", 6},
    {"Classes/battle/", 6},    {"Classes/handlers/", 7},
    {"Classes/world/", 7},     {"Classes/UI/Controller/", 8},
    {"Classes/UI/Dialog/", 9}, {"Classes/app/", 10},
};
// Everybody may call game(), and every screen gameApp().
bool isOpenTo(const Room& reader, std::string_view header) {
    return header == "Classes/world/game.h" || (reader.height >= 8 && header == "Classes/app/GameApp.h");
}

const Room* roomOf(const std::string& path) {
    const Room* room = std::ranges::find_if(kRooms, [&](auto& one) { return path.starts_with(one.folder); });
    return room == std::end(kRooms) ? nullptr : room;
}

// Empty for a line that includes none of the house's headers.
std::string headerIn(const std::string& line) {
    constexpr std::string_view kStart = "#include \"";
    return line.starts_with(kStart) ? line.substr(kStart.size(), line.rfind('"') - kStart.size()) : "";
}

TEST(Rooms, NobodyIncludesWhatLivesAboveHim) {
    int includes = 0;
    for (const char* floor : {"foundation", "engine", "Classes"}) {
        for (const fs::path& path : fs::recursive_directory_iterator(floor)) {
            if (path.extension() != ".h" && path.extension() != ".cpp") continue;
            const Room* own = roomOf(path);
            ASSERT_TRUE(own) << path << " stands in no room";
            std::ifstream file(path);
            for (std::string line; std::getline(file, line);) {
                const std::string header = headerIn(line);
                const Room* used = isOpenTo(*own, header) ? nullptr : roomOf(header);
                if (!used) continue;
                ++includes;
                EXPECT_LE(used->height, own->height) << path << " includes " << header;
            }
        }
    }
    EXPECT_GT(includes, 1000) << "run it from the top folder";
}

}  // namespace
