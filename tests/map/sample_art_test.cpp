// Every picture, animation, figure, particle file, sound and map that the sample content names can be loaded,
// no figure is cut off, and whoever has a skill has the acts that it names.
#include <SDL.h>

#include <set>

#include "Classes/UI/Controller/controls/copy_layer.h"
#include "Classes/att/cells.h"
#include "Classes/att/vip_tables.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/particle_system.h"
#include "foundation/content.h"
#include "tests/game/game_test.h"

namespace Tarnhold {
namespace {

using Names = std::set<std::string>;

REF<XmlParse> read(const std::string& file) {
    REF<XmlParse> document(new XmlParse);
    LoadXmlFromFile(*document, file.c_str(), false, false);
    return document;
}

// Calls `visit` with the element, the key and each word of all attributes and texts. A text's key is the name
// of its element.
void forEachWord(const XmlNode& element, const auto& visit) {
    if (element.isComment()) return;
    auto words = [&](const XString& key, const XString& text) {
        for (const XString& word : piecesOf(text, ";*\r\n\t "))
            visit(element, key, std::string(word.view()));
    };
    for (int i = 0; i < element.attribCount(); ++i)
        words(element.attribName(i), element.attribValue(i));
    words(element.name, element.text);
    for (const auto& child : element.children())
        forEachWord(*child, visit);
}

// Follows names from file to file, and loads each as the game would.
class Files {
public:
    Names faults, seen;

    void followXml(const std::string& file) {
        forEachWord(*read(file), [&](const XmlNode&, const XString& key, const std::string& word) {
            const bool isMap = key == "Scene" || key == "BGScene";
            follow(isMap && !word.starts_with("scene/") ? "scene/" + word : word, file);
        });
    }

    void followCsv(const std::string& file) {
        const XString text(getFileData(file.c_str(), "rb", false)->data());
        for (const XString& cell : piecesOf(text, ",\r\n"))
            follow(cell.c_str(), file);
    }

    void follow(const std::string& name, const std::string& source) {
        if (seen.insert(name).second && !loads(name)) faults.insert(source + ": " + name);
    }

private:
    // True for a word that is no such file.
    bool loads(const std::string& name) {
        const XString file = name.c_str();
        if (name.ends_with(".png")) return fits(engine::textures().load(file));
        if (name.ends_with(".tpxml")) return plays(TpxmlAnimate::CreateWithFile(file), file);
        if (name.ends_with(".wav")) return sounds(getFileData(file, "rb", false));
        if (name.ends_with(".s3m")) return getFileData(file, "rb", false) != nullptr;
        if (name.ends_with(".prt")) {
            const auto* system = engine::ParticleSystem::create(file);
            return system && fits(system->getTexture());
        }
        if (name.ends_with(".act")) {
            followXml(name);
            return !read(name)->children().empty();
        }
        if (name.starts_with("scene/") && name.ends_with(".xml")) {
            followXml(name);
            return getFileData(file, "rb", false) && CopyLayer::create()->LoadScene(file);
        }
        return true;
    }

    // It is let go at once: all of them together are large.
    static bool fits(engine::Texture* texture) {
        if (!texture) return false;
        const int side = std::max(texture->getWidth(), texture->getHeight());
        engine::textures().remove(XString(texture->getFile()));
        engine::director().frame(0);
        return side <= 2048;
    }

    // Without a sound device the game itself decodes nothing.
    static bool sounds(const REF<ByteArray>& file) {
        SDL_AudioSpec format;
        Uint8* samples = nullptr;
        Uint32 length = 0;
        if (file)
            SDL_LoadWAV_RW(SDL_RWFromConstMem(file->data(), int(file->length())), 1, &format, &samples,
                           &length);
        SDL_FreeWAV(samples);
        return length > 0;
    }

    static bool plays(const TpxmlAnimate* animation, const XString& file) {
        if (!animation || animation->get_Duration() <= 0 || animation->get_Scale() <= 0) return false;
        engine::Texture* sheet = engine::textures().load(TpxmlFile::read(file).texture);
        auto isOnSheet = [&](const TpxmlAnimate::FrameInfo& frame) {
            return frame.area.width > 0 && frame.area.right() < float(sheet->getWidth() + 1) &&
                   frame.area.height > 0 && frame.area.top() < float(sheet->getHeight() + 1);
        };
        auto isWhole = [&](const TpxmlAnimate::FrameInfo& frame) {
            return !file.view().starts_with("role/") || hasClearRim(*sheet, frame.area);
        };
        return std::ranges::all_of(animation->get_Frames(), isOnSheet) &&
               std::ranges::all_of(animation->get_Frames(), isWhole) && fits(sheet);
    }

    // A figure that reaches the border of its frame has been cut off there.
    static bool hasClearRim(const engine::Texture& sheet, const engine::Rect& area) {
        const int left = int(std::lround(area.x)), right = int(std::lround(area.right())) - 1;
        const int top = int(std::lround(area.y)), bottom = int(std::lround(area.top())) - 1;
        bool solid = false;
        for (int x = left; x <= right; ++x)
            solid |= sheet.isSolidAt(x, top) || sheet.isSolidAt(x, bottom);
        for (int y = top; y <= bottom; ++y)
            solid |= sheet.isSolidAt(left, y) || sheet.isSolidAt(right, y);
        return !solid;
    }
};

// Adds the acts of the skills that an element names, and of those that they lead to.
void addActs(const XmlNode& element, const XmlNode& skills, Names& seen, Names& acts) {
    forEachWord(element, [&](const XmlNode& holder, const XString& key, const std::string& word) {
        if (key == "Acts" || (holder.name == "A" && key == "Action")) acts.insert(word);
        if (!seen.insert(word).second) return;
        for (const auto& skill : skills.children())
            if (skill->FindAttribValue("Guid").view() == word) addActs(*skill, skills, seen, acts);
    });
}

Names missingActs() {
    Names missing;
    auto need = [&](const XString& figure, Names acts) {
        const auto file = read(figure.c_str());
        for (const auto& act : file->children())
            acts.erase(act->FindAttribValue("Name").c_str());
        for (const std::string& act : acts)
            missing.insert(figure.c_str() + (": " + act));
    };
    auto records = [](const std::string& table) {
        auto all = read("db/" + table + "attribute.xml")->children();
        std::erase_if(all, [](const auto& record) { return record->isComment(); });
        return all;
    };

    const auto skills = read("db/skillattribute.xml");
    for (const std::string table : {"hero", "buddy", "battlenpc"}) {
        for (const auto& role : records(table)) {
            Names seen, acts{Act::Idle, Act::Run, Act::BattleIdle, Act::Hit, Act::Float, Act::Die};
            addActs(*role, *skills, seen, acts);
            const XString profession = role->FindAttribValue("Profession");
            if (table == "hero") {
                // Books and equipment bring him more skills, and his outfits must do all that he does.
                for (const auto& skill : skills->children())
                    if (atoi(skill->FindAttribValue("RequireProf")) >> atoi(profession) & 1)
                        addActs(*skill, *skills, seen, acts);
                for (const auto& outfit : records("fashion"))
                    if (outfit->FindAttribValue("Profession") == profession)
                        need(outfit->FindAttribValue("ActFile"), acts);
            }
            need(role->FindAttribValue("Action"), acts);
        }
    }
    for (const auto& pet : records("pet"))
        need(pet->FindAttribValue("Action"), {Act::Idle, Act::Run});
    for (const auto& resident : records("populace"))
        need(resident->FindAttribValue("Action"), {resident->FindAttribValue("ActName").c_str()});
    return missing;
}

using SampleArt = GameTest;

TEST_F(SampleArt, AllThatTablesConfigurationAndMapsNameLoads) {
    Files files;
    for (const std::string folder : {"config", "db", "db/csv", "scene"}) {
        for (const auto& entry : std::filesystem::directory_iterator(contentFolder / folder)) {
            const std::string file = folder + "/" + entry.path().filename().string();
            if (file.ends_with(".xml")) files.followXml(file);
            if (file.ends_with(".csv")) files.followCsv(file);
        }
    }
    EXPECT_EQ(files.faults, Names());
    for (const char* far :
         {"role/pet_fox/run.tpxml", "fx/skill/fireball/burst.tpxml", "scene/yunzhou/incense.prt"})
        EXPECT_TRUE(files.seen.contains(far)) << far;
}

TEST_F(SampleArt, AllThatTheCodeNamesLoads) {
    Files files;
    for (const char* name :
         {"fx/shadow/shade.png", "fx/ui/role_halo.tpxml", "fx/buff/shell.tpxml",
          "fx/role/other/yuanzhu/jiacheng01.tpxml", "fx/role/other/yuanzhu/tongyong01.tpxml",
          "fx/role/mingyan/yunshihungzha2.tpxml", "ui/image/function/iap/gold.png"})
        files.follow(name, "code");
    const struct {
        const char *before, *after;
        size_t first, last;
    } families[] = {{"icon/vip/v", ".png", 0, vipTables().vipLevels.size() - 1},
                    {"fx/vip/vip", ".tpxml", 1, vipTables().VIPTitle.size()},
                    {"fx/vip/pvp", ".tpxml", 1, 3},
                    {"fx/vip/pai", ".tpxml", 1, 5},
                    {"fx/role/common/", "xing.tpxml", 1, 5},
                    {"icon/head/wuhun", ".png", 1, 3},
                    {"icon/head/mingyan", ".png", 1, 3}};
    for (const auto& [before, after, first, last] : families)
        for (size_t number = first; number <= last; ++number)
            files.follow(before + std::to_string(number) + after, "code");
    EXPECT_EQ(files.faults, Names());
}

TEST_F(SampleArt, EverybodyHasTheActsThatHeNeeds) {
    EXPECT_EQ(missingActs(), Names());
}

TEST_F(SampleArt, TheChecksNameWhatIsBroken) {
    writeContent("t.xml",
                 "<t A='fx/glow.png;a.png' B='a.act' BGScene='a.xml'><Refs>a.wav;a.prt;b.act</Refs></t>");
    writeContent("a.png", "no picture");
    writeContent("a.wav", "no sound");
    writeContent("a.prt", "<plist><dict><key>textureFileName</key><string>b.png</string></dict></plist>");
    writeContent("a.act", "<l><a File='a.tpxml'/></l>");
    writeContent("a.tpxml",
                 "<t File='fx/glow.png'><RelativeParams Box='9;0' Duration='9'>"
                 "<f Locate='.5;0' Size='1;1'/></RelativeParams></t>");
    Files files;
    files.followXml("t.xml");
    EXPECT_EQ(files.faults, (Names{"t.xml: a.png", "t.xml: a.wav", "t.xml: a.prt", "t.xml: b.act",
                                   "t.xml: scene/a.xml", "a.act: a.tpxml"}));

    writeContent("role/lin_snow/figure.act", "<l><a Name='待机'/></l>");
    const Names missing = missingActs();
    for (const std::string act : {"死亡", "攻击1", "施法"})
        EXPECT_TRUE(missing.contains("role/lin_snow/figure.act: " + act)) << act;
}

}  // namespace
}  // namespace Tarnhold
