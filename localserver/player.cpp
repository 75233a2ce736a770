// The player's password, of which only a salted hash is known, and his file.
#include "localserver/player.h"

#include <crypt.h>
#include <unistd.h>

#include <filesystem>
#include <memory>

#include "Classes/att/xml_fields.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/path.h"

namespace localserver {

using Tarnhold::XmlFields;
namespace fs = std::filesystem;

namespace {

// `setting` is a fresh salt or an earlier hash. Empty when it fails.
XString hashOf(const XString& password, const char* setting) {
    auto room = std::make_unique<crypt_data>();
    return crypt_rn(password, setting, room.get(), sizeof *room);
}

XmlParse documentOf(Player& player) {
    XmlParse document;
    document.name = "player";
    XmlFields writer(document, false);
    player.fields(writer);
    return document;
}

bool read(XmlParse& document, const XString& path) {
    document.Clear();
    if (document.ParseFromFile(path) && document.name == "player") return true;
    logLine("local server: %s is no player's file", path.c_str());
    return false;
}

XString textOf(const XmlParse& document) {
    XString text;
    return document.ToString(text);
}

// In older files each kind of count has a day of its own, and not all had come to the hero's.
void readOldDays(Hero& hero, const XmlNode& file) {
    const auto dayOf = [&](const char* count) {
        const int32_t day = atoi(file.FindAttribValueEx(count));
        return day != 0 ? day : hero.day;
    };
    const int32_t offersDay = dayOf("offers/Day");
    if (hero.day == 0) hero.day = offersDay;
    if (dayOf("StaminaDay") != hero.day) hero.stored(Tarnhold::SingleValue_BuyStaNum) = 0;
    if (dayOf("society/PrayerDay") != hero.day) hero.society.prayers = 0;
    if (dayOf("progress/Day") != hero.day) hero.progress.today = {};
    if (offersDay < hero.day) hero.offers.beginDay();
    if (offersDay > hero.day) --hero.offers.seriesDays;  // it will count that day again
}

}  // namespace

bool isOutOfReach(const XString& path) {
    if (access(path, F_OK) != 0 || access(path, R_OK) == 0) return false;
    logLine("local server: can't read %s: %s", path.c_str(), strerror(errno));
    return true;
}

bool isUsableName(const XString& name) {
    return !name.IsEmpty() && name.GetLength() <= 255 && name.view().find('\0') == std::string_view::npos;
}

bool Player::setAccount(const XString& name, const XString& password) {
    char salt[CRYPT_GENSALT_OUTPUT_SIZE];
    if (!isUsableName(name) || password.IsEmpty()) return false;
    if (!crypt_gensalt_rn(nullptr, 0, nullptr, 0, salt, sizeof salt)) return false;
    XString hash = hashOf(password, salt);
    if (hash.IsEmpty()) return false;
    account = name;
    passwordHash = hash;
    password_ = password;
    return true;
}

bool Player::hasPassword(const XString& password) {
    if (!password_.IsEmpty()) return password == password_;
    if (passwordHash.IsEmpty() || hashOf(password, passwordHash) != passwordHash) return false;
    password_ = password;
    return true;
}

void Subject::fields(XmlFields& x) {
    x("Name", name)("Xml", xml);
}

void Hero::fields(XmlFields& file) {
    file("Name", name)("Guid", guid)("Profession", profession)("Level", level);
    file("Scene", scene)("X", x)("Y", y);
    file("NextStamina", nextStaminaTime)("Day", day);
    file("Copper", stored(Tarnhold::Money_Copper))("Gold", stored(Tarnhold::Money_Gold));
    profileFields(file);
    // Which the profile leaves out.
    file("GuildGift", stored(Tarnhold::SingleValue_Guild));
    file("VipLevel", stored(Tarnhold::SingleValue_VipLevel));
    file.children("subject", subjects).children("timer", timers.running).children("state", states);
    file.child("wallets", wallets);
    file("FashionByItem", fashionByItem).child("skills", skills);
    file.child("progress", progress);
    file.children("pet", companions.pets).children("buddy", companions.buddies).child("home", home);
    if (file.reads) file.child("farm", [this](XmlFields& x) { home.farmFields(x); });  // its place at first
    file.child("society", society);
    file.child("famous", famous).child("arena", arena).child("tower", tower);
    file.child("duels", duels).child("spirit", spirit);
    file.child("offers", offers).child("lotteries", lotteries).child("tombs", tombs);
    if (const auto old = chargeRecords.extract("orders"))  // their place at first
        offers.orders.assign(old.mapped().begin(), old.mapped().end());
    if (file.reads) readOldDays(*this, file.node);
}

void Player::fields(XmlFields& x) {
    x("Account", account)("PasswordHash", passwordHash);
    if (x.reads && x.node.FindFirstNode("hero")) hero.emplace();
    if (hero) x.child("hero", *hero, XmlFields::IfEmpty::Keep);
}

bool PlayerFile::load(Player& player) {
    if (path_.IsEmpty()) return true;
    if (access(path_, F_OK) == 0) {
        if (isOutOfReach(path_)) return false;
        XmlParse document;
        isOldKept_ = wasDamaged_ = !read(document, path_);
        if (wasDamaged_ && !read(document, old_)) return false;
        XmlFields reader(document, true);
        player.fields(reader);
    }
    kept_ = textOf(documentOf(player));
    return true;
}

bool PlayerFile::keep(Player& player) {
    if (path_.IsEmpty()) return true;
    XmlParse document = documentOf(player);
    XString text = textOf(document);
    if (text == kept_) return true;
    _tovicFileMakeSurePathExists(_tovicFileGetRootA(path_));
    if (std::error_code error; !std::exchange(isOldKept_, true))
        fs::copy_file(path_.c_str(), old_.c_str(), fs::copy_options::overwrite_existing, error);
    if (!SaveXmlToFile(document, path_)) return false;
    kept_ = text;
    return true;
}

}  // namespace localserver
