// Chat with the townsmen, friends and the blacklist, the mail, and a new name.
#include <limits>

#include "Classes/att/contest_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/unit/hero/qx_chat.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/people.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kNotice = messageId("Notice"), kFeatureNotice = messageId("ModuleNotice");

SocietyNetDefine describe(const Hero& hero, const Acquaintance& acquaintance) {
    constexpr uint8_t kOnline = 2, kThroneFree = 8;
    SocietyNetDefine player;
    player.name = acquaintance.name;
    player.flags = kOnline | acquaintance.isFriend;
    const NetPacket_FriendFarmData home = homeOf(hero, acquaintance.name);
    if (home.throneLevel > 0 && home.gatherer.IsEmpty()) player.flags |= kThroneFree;
    player.shownNumber = uint8_t(std::max(home.petHouse, 0));
    for (size_t i = 0; i < home.farmFields.size(); ++i)
        player.stealableFields |= uint8_t((home.farmFields[i].state == Home::Field::kRipe) << i);
    const Person person = personCalled(hero, acquaintance.name);
    player.level = person.level;
    player.profession = person.profession;
    return player;
}

std::vector<Mail>::iterator findMail(Session& session, int64_t id) {
    return std::ranges::find(session.hero().society.mails, id, &Mail::id);
}

NetPacket_Tipinfo describe(const Mail& mail) {
    NetPacket_Tipinfo whole;
    whole.tipId = mail.id;
    whole.type = mail.type;
    whole.title = mail.title;
    whole.text = mail.text;
    whole.parameters = mail.attachments;
    return whole;
}

XString attachment(const _GUID& item, int count) {
    return "i=" + _Guid2StringA(item) + "*" + numberText(count);
}

// He hears of it at once.
void deliver(Session& session, const Mail& mail) {
    session.send(describe(session.hero().society.keep(mail)));
}

// False, and nothing is given, when the items don't fit into his bags.
bool handOut(Session& session, const XString& attachments) {
    const std::vector<XString> parts = piecesOf(attachments, "&");
    ItemCounts items;
    int64_t copper = 0, gold = 0, reputation = 0;
    for (const XString& part : parts) {
        const XString value = part.Mid(2);
        const int star = value.Find('*');
        if (part[0] == 'i')
            items.emplace_back(_String2Guid(value.SpanExcluding("*")),
                               star < 0 ? 1 : atoi(value.Mid(star + 1)));
        if (part[0] == 'c') copper += atoi(value);
        if (part[0] == 'g') gold += atoi(value);
        if (part[0] == 'r') reputation += atoi(value);
    }
    if (!giveGoods(session, items)) return false;
    constexpr int64_t kMost = std::numeric_limits<int>::max();
    session.grant(Money_Copper, int(std::min(copper, kMost)));
    session.grant(Money_Gold, int(std::min(gold, kMost)));
    session.grant(SingleValue_Reputation, unsigned(reputation));
    return true;
}

// Whom he has blocked he doesn't hear, nor once he has turned to English, where they have other names.
void hear(Session& session, const NetPacket_Msg& line) {
    const Townsman* townsman = findTownsman(line.sender);
    const bool isBlocked = std::ranges::any_of(session.hero().society.acquaintances, [&](auto& one) {
        return !one.isFriend &&
               (isSameName(one.name, line.sender) || (townsman && findTownsman(one.name) == townsman));
    });
    if (!isBlocked) session.send(line);
}

}  // namespace

XString nameOf(const Townsman& townsman) {
    return translate(townsman.name);
}

// A hero who began in Chinese knows them by those names.
const Townsman* findTownsman(const XString& name) {
    auto found = std::ranges::find_if(
        kTownsmen, [&](const Townsman& one) { return name == one.name || name == nameOf(one); });
    return found == std::end(kTownsmen) ? nullptr : found;
}

Society startingSociety() {
    Society society;
    society.acquaintances = {{nameOf(kTownsmen[0])}};
    society.mails = {{1, "SystemGift", translate("初入江湖"),
                      translate("少侠远道而来，些许盘缠和伤药，请收下。"),
                      "i=00000006-0000-0000-0000-000000000401*3&c=5000&g=20"}};
    return society;
}

void Acquaintance::fields(XmlFields& x) {
    x("Name", name)("Friend", isFriend)("Stolen", stolenFields)("HasCleaned", hasCleaned);
}

void Mail::fields(XmlFields& x) {
    x("Id", id)("Type", type)("Title", title)("Text", text)("Attachments", attachments);
}

const Mail& Society::keep(Mail mail) {
    mail.id = mails.empty() ? 1 : std::ranges::max(mails, {}, &Mail::id).id + 1;
    return mails.emplace_back(mail);
}

void Society::fields(XmlFields& x) {
    x("Prayers", prayers)("Helps", helps)("Applications", applications);
    x.children("acquaintance", acquaintances).children("mail", mails);
    x.child("guild", guild).children("leftGuild", leftGuilds);
}

// ---- Chat. The client shows its own lines by itself, all but the private ones.

void sendChatter(Session& session) {
    auto say = [&](ChatType channel, const Townsman& who, const char* text) {
        auto line = NetPacket_Msg::said(channel, translate(text), nameOf(who),
                                        channel == Chat_Private ? session.hero().name : XString());
        line.vipLevel = who.vipLevel;
        hear(session, line);
    };
    session.send(NetPacket_String(kFeatureNotice, translate("今夜云州城有灯会，诸位少侠莫要错过")));
    session.send(
        NetPacket_String(kNotice, translate("江湖路远，请勿轻信陌生人，更不要把账号和密码告诉任何人。")));
    say(Chat_World, kTownsmen[1], "有没有一起闯关的？俺在井边等着。");
    say(Chat_World, kTownsmen[2],
        "昨夜在渡口看见一只白狐，追了三里地也没追上，回头一看它正蹲在我的船上吃鱼，哪位少侠知道该怎么收服它"
        "？");
    say(Chat_Private, kTownsmen[0], "你来啦，先去找陆伯吧。");
}

void answerChat(Session& session, const NetPacket_Msg& request) {
    if (request.channel == Chat_World && request.text == translate(QXPKActivitySubject::kOpenChallenge))
        return challengeHero(session, nameOfRival(placeOfEqual(session.hero())));
    if (request.channel == Chat_World)
        return hear(session, NetPacket_Msg::said(Chat_World, translate("少侠，幸会！"),
                                                 nameOf(*std::rbegin(kTownsmen))));
    if (request.channel != Chat_Private) return;
    const auto partner = findPerson(request.receiver, worldsDay(session.hero()));
    if (!partner) return session.confirm(Topic::partnerOffline);
    session.send(request);
    auto answer =
        NetPacket_Msg::said(Chat_Private, translate("改日一同闯关吧。"), request.receiver, request.sender);
    answer.vipLevel = uint8_t(partner->vipLevel);
    hear(session, answer);
}

void answerVoice(Session& session, const NetPacket_VoiceChat& request) {
    NetPacket_VoiceChat announced = request;
    NetPacket_VoiceChat_RequestData& clip = session.world.voiceClips.emplace_back();
    announced.clipId = clip.clipId = uint32_t(session.world.voiceClips.size());
    clip.clip = std::exchange(announced.clip, {});
    clip.seconds = request.seconds;
    session.send(announced);
}

void answerVoiceClip(Session& session, const NetPacket_VoiceChat_RequestData& request) {
    for (const NetPacket_VoiceChat_RequestData& clip : session.world.voiceClips) {
        if (clip.clipId == request.clipId) session.send(clip);
    }
}

// ---- Friends

void writeSociety(Hero& hero, XmlFields& x) {
    for (const Acquaintance& acquaintance : hero.society.acquaintances) {
        const auto player = describe(hero, acquaintance);
        XmlNode* element = x.node.AddNode("S");
        element->AddAttrib("N") = player.name;
        element->AddAttrib("A").Format("%u,%u,%u,0,0,%u,%u", player.profession, player.flags, player.level,
                                       player.shownNumber, player.stealableFields);
    }
}

void answerAddAcquaintance(Session& session, const NetPacket_String& request) {
    if (!findPerson(request.text, worldsDay(session.hero())))
        return session.refuse(Topic::other, "没有这个玩家");
    if (request.id != kAddFriend.id) leaveThroneOf(session, request.text);
    auto& all = session.hero().society.acquaintances;
    eraseByName(all, request.text);
    // A friend returns that favour once a day, also when he has been dropped and added again.
    const bool hasCleaned = findByName(session.hero().home.cleaned, request.text);
    all.push_back({.name = request.text, .isFriend = request.id == kAddFriend.id, .hasCleaned = hasCleaned});
    std::erase(session.world.removals, kDropAcquaintance(request.text).frame());
    NetPacket_UpdateSociety news;
    static_cast<SocietyNetDefine&>(news) = describe(session.hero(), all.back());
    session.send(news);
}

void tellOfFriend(Session& session, const XString& name) {
    const Acquaintance* acquaintance = findByName(session.hero().society.acquaintances, name);
    if (!acquaintance) return;
    NetPacket_FlashSociety news;
    static_cast<SocietyNetDefine&>(news) = describe(session.hero(), *acquaintance);
    session.send(news);
}

void answerDropAcquaintance(Session& session, const NetPacket_String& request) {
    leaveThroneOf(session, request.text);
    eraseByName(session.hero().society.acquaintances, request.text);
    session.sendRemoval(request);  // also when the client has missed that he is gone
}

// ---- Mail

void answerMailList(Session& session, const NetPacket_Int&) {
    constexpr size_t kMailsEachPage = 100;
    NetPacket_MailList page;
    for (const Mail& mail : session.hero().society.mails) {
        if (page.mails.size() == kMailsEachPage) session.send(std::exchange(page, {}));
        page.mails.push_back({mail.id, mail.title, mail.type});
    }
    page.lastPage = true;
    session.send(page);
}

void answerOpenMail(Session& session, const NetPacket_Int64& request) {
    const auto mail = findMail(session, request.value);
    if (mail != session.hero().society.mails.end()) session.send(describe(*mail));
}

void answerTakeMail(Session& session, const NetPacket_Int64& request) {
    auto& mails = session.hero().society.mails;
    const auto mail = findMail(session, request.value);
    if (mail != mails.end()) {
        if (!handOut(session, mail->attachments)) return;
        mails.erase(mail);
    }
    session.sendRemoval(request);  // also when the client has missed that it is gone
}

void remindOfCrops(Session& session) {
    constexpr char kCropsAreRipe[] = "_PlantRipe";
    if (std::ranges::find(session.hero().society.mails, kCropsAreRipe, &Mail::type) ==
        session.hero().society.mails.end())
        deliver(session,
                {.type = kCropsAreRipe, .title = translate("你的作物成熟了"), .text = {}, .attachments = {}});
}

void mailFirstPayGifts(Session& session) {
    XString attachments;
    for (const FirstPayAttribute& gift : vipTables().firstPayGifts)
        attachments += (attachments.IsEmpty() ? "i=" : "&i=") + _Guid2StringA(gift.item);
    deliver(session, {.type = "SystemGift",
                      .title = translate("首充礼包"),
                      .text = translate("多谢惠顾，小小礼物不成敬意。"),
                      .attachments = attachments});
}

void mailBossAward(Session& session, int rank) {
    const ContestTables& data = contestTables();
    const auto row =
        std::ranges::find_if(data.bossAwards, [&](const auto& one) { return rank <= one.lastRank; });
    if (row == data.bossAwards.end()) return;
    XString attachments;
    for (size_t i = 0; i < row->counts.size() && i < data.bossAwardGoods.size(); ++i) {
        if (row->counts[i] == 0) continue;
        if (!attachments.IsEmpty()) attachments += "&";
        attachments += attachment(data.bossAwardGoods[i].item, row->counts[i]);
    }
    deliver(session, {.type = "SystemGift",
                      .title = translate("世界BOSS参战奖励"),
                      .text = translateFormat("你在这场大战中排在第%d名，请收下奖励。", rank),
                      .attachments = attachments});
}

void mailWarAward(Session& session, int rank) {
    const DynastySort* row = rowOrNothing(contestTables().dynastyRankAwards, rank - 1);
    if (!row) return;
    deliver(session, {.type = "SystemGift",
                      .title = translate("朝代大战排名奖励"),
                      .text = translateFormat("你在这场大战中排在第%d名，请收下奖励。", rank),
                      .attachments = attachment(row->prize.item, row->prize.count)});
}

bool giveOrMail(Session& session, const _GUID& item, LostItem occasion, int count) {
    if (fits(session, {{item, count}})) return giveGoods(session, {{item, count}}, Telling::later);
    deliver(session, {.type = "LossItem",
                      .title = std::to_string(int(occasion)).c_str(),
                      .text = translate("背包已满，此物先替你收着。腾出空位再来领取吧。"),
                      .attachments = attachment(item, count)});
    session.confirm(Topic::other, "背包满了，请至邮箱查看");
    return false;
}

// ---- A new name, for a card

void answerRename(Session& session, const NetPacket_IntString& request) {
    constexpr uint16_t kMemberRenamed = messageId("GuildMemberNameChanged");
    Hero& hero = session.hero();
    const Place place{WalletClassify::Backpack, unsigned(request.value)};
    const Goods* card = hero.wallets.at(place);
    if (!card || !effectorOf<Item_ChangeNameCard_Effector>(&card->item())) return;
    // Typing ends there, pasting doesn't.
    constexpr int kLongest = 6;
    const auto characters =
        std::ranges::count_if(request.text.view(), [](char byte) { return (byte & 0xc0) != 0x80; });
    if (!isUsableName(request.text) || characters > kLongest || request.text == hero.name ||
        findPerson(request.text, worldsDay(hero)))
        return session.refuse(Topic::other, "角色名称不可用");
    takeGoods(session, place);
    hero.home.rename(hero.name, request.text);
    if (auto member = findByName(hero.society.guild.members, hero.name)) {
        member->name = request.text;
        session.send(NetPacket_StringString(kMemberRenamed, hero.name, request.text));
    }
    hero.name = request.text;
    session.send(NetPacket_String(request.id, request.text));
}

}  // namespace localserver
