// Chat, voice clips, mail and the change of name, through the real connection.
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/witness.h"

using namespace Tarnhold;

namespace {

using Lines = std::vector<std::string>;

class ChatTest : public LeadHeroTest {
protected:
    void enter(const Change& prepare = {}) {
        logIn(prepare);
        for (int channel = 0; channel < 4; ++channel) {
            listening_.push_back(hero().chat->get_Chat(channel)->event.subscribe(
                [this](ChatEvent what, ChatType type, int, const XString& line, auto&&...) {
                    heard_.push_back(std::to_string(int(what)) + std::to_string(type) + " " + line.c_str());
                }));
        }
    }

    // The event, the channel and the line: "02 Bo:hello".
    Lines heard() {
        quieten();
        return std::exchange(heard_, {});
    }

    Lines history(const char* partner) {
        Lines lines;
        const XmlNode* kept = app().profileDoc.FindFirstNodeEx(QXPrivateChat::historyPath(hero(), partner));
        for (const auto& line : kept ? kept->children() : std::vector<REF<XmlNode>>())
            lines.push_back((line->FindAttribValue("s") + " " + line->FindAttribValue("m")).c_str());
        return lines;
    }

private:
    Lines heard_;
    std::vector<Tovic::Subscription> listening_;
};

TEST_F(ChatTest, ForbiddenWordsAreMaskedOnceEvenWithSpacesInThem) {
    const std::pair<const char*, const char*> cases[] = {
        {"a 外 挂 b", "a ※※※ b"}, {"外挂外挂", "※※※外挂"}, {"代练管理员", "※※※※※※"},
        {"外 ", "外 "},           {"外x挂", "外x挂"},      {"", ""},
    };
    for (auto [typed, shown] : cases) {
        XString text = typed;
        EXPECT_EQ(QXBaseChat::findKeywords(text), text != shown) << typed;
        QXBaseChat::replaceKeywords(text);
        EXPECT_STREQ(text, shown);
    }
}

TEST_F(ChatTest, EachChannelSendsAndEchoesInItsOwnWay) {
    enter();
    hero().chat->Chat_sayMsg(Chat_World, "卖外挂", "");
    EXPECT_EQ(heard(), (Lines{"00 Lin:卖※※※", "00 过路的侠客:少侠，幸会！"}));
    EXPECT_STREQ(sent(kSay)->text, "卖※※※");
    const auto& world = hero().chat->get_Chat(Chat_World)->lines;
    EXPECT_TRUE(world[0].isSelf && !world[1].isSelf);

    hero().chat->Chat_sayMsg(Chat_Private, "在吗", "铁牛");
    EXPECT_EQ(heard(), (Lines{"01 我对铁牛:在吗", "01 铁牛对我:改日一同闯关吧。"}));
    EXPECT_EQ(history("铁牛"), (Lines{"i 在吗", "he 改日一同闯关吧。"}));
    hero().chat->Chat_sayMsg(Chat_Private, "在吗", "Nobody");
    EXPECT_EQ(heard(), Lines());
    EXPECT_EQ(takeToast(), "对方不在线");
    receive(NetPacket_Msg::said(Chat_Private, "hello", "lin", "Lin"));
    receive(NetPacket_Msg::said(Chat_Private, "well", "Lin", "Lin"));
    EXPECT_EQ(heard(), (Lines{"01 lin对我:hello", "01 我对Lin:well"}));

    takeRequests();
    hero().chat->Chat_sayMsg(Chat_World, "", "");
    for (int channel : {-1, 2, 3, 4})
        hero().chat->Chat_sayMsg(channel, "hello", "");
    EXPECT_EQ(takeToast(), "你还未加入任何宗门");
    EXPECT_EQ(takeRequests(), Ids());
    EXPECT_EQ(heard(), Lines());
}

TEST_F(ChatTest, TheServersNoticesGoToTheSystemChannel) {
    enter();
    for (int channel : {4, 5, -1})
        receive(NetPacket_Msg::said(channel, "rain", "Bo"));
    receive(NetPacket_String(151, "snow"));
    receive(NetPacket_String(152, "boss"));
    receive(NetPacket_IntString(9, int32_t(0x80000013), "full"));
    frame();
    EXPECT_EQ(heard(), (Lines{"03 【系统】:rain", "23 rain", "03 【系统】:snow", "23 snow", "33 boss",
                              "03 【系统】:full"}));
    EXPECT_EQ(takeBox(), "");

    receive(NetPacket_String(393, "Lin"));
    EXPECT_EQ(takeToast(), "不能与自己私聊");
}

TEST_F(ChatTest, OldLinesAreDroppedAndNoNameHarmsTheProfile) {
    enter();
    const char* partner = "a/b <\"c\">";
    for (int line = 1; line <= 31; ++line) {
        heard();
        for (int channel : {Chat_World, Chat_Private})
            hero().chat->Chat_receivedNewMsg(channel, ("<" + std::to_string(line)).c_str(), partner, "", 0);
    }
    EXPECT_EQ(heard(), (Lines{"10 ", "00 a/b <\"c\">:<31", "11 ", "01 a/b <\"c\">对我:<31"}));
    EXPECT_EQ(hero().chat->get_Chat(Chat_World)->lines.size(), 30u);
    EXPECT_EQ(hero().chat->get_Chat(Chat_Private)->lines.size(), 10u);

    XString saved;
    app().profileDoc.ToString(saved);
    app().profileDoc.Clear();
    ASSERT_TRUE(app().profileDoc.Parse(saved));
    const Lines kept = history(partner);
    ASSERT_EQ(kept.size(), 8u);
    EXPECT_EQ(kept.front() + kept.back(), "he <24he <31");
}

TEST_F(ChatTest, AVoiceClipIsAnnouncedFetchedAndPlayedWhenAllowed) {
    enter();
    Witness plays(screens<ChatScreens>().voiceStarts);
    bool mayPlay = false;
    auto lastWord = screens<ChatScreens>().mayPlayVoice.subscribe([&](bool& allowed) { allowed = mayPlay; });
    NetPacket_VoiceChat spoken;
    spoken.sender = "Lin";
    spoken.seconds = 3;
    spoken.clip = {1, 2, 3};
    app().netSend(spoken);
    EXPECT_EQ(heard(), Lines{"00 Lin:"});
    const auto line = hero().chat->get_Chat(Chat_World)->lines.back();
    EXPECT_TRUE(line.isVoice && line.recordTime == 3);

    NetPacket_VoiceChat_RequestData request;
    request.clipId = line.clipId;
    receive(request);
    EXPECT_FALSE(app().voiceChatCache->IsHasChatData(line.clipId)) << "an empty clip";
    app().netSend(request);
    quieten();
    EXPECT_EQ(app().voiceChatCache->GetChatData(line.clipId), spoken.clip);
    EXPECT_EQ(plays.take(), "");

    mayPlay = true;
    app().netSend(request);
    quieten();
    hero().chat->Chat_receiveRequestVoiceChatDataMsg(0, 9, {1}, 0);
    EXPECT_EQ(plays.take(), "(1 3)");
}

TEST(VoiceCache, KeepsTheFirstDataAndStaysBounded) {
    QXVoiceChatCache cache;
    for (unsigned id = 1; id <= 500; ++id)
        cache.AddNewCacheData(id, {1}, 2);
    cache.AddNewCacheData(1, {7}, 7);
    EXPECT_EQ(cache.GetRecordTime(1), 2);
    cache.AddNewCacheData(700, {1}, 2);
    EXPECT_EQ(cache.GetRecordTime(200), -1);
    EXPECT_TRUE(cache.GetChatData(200).empty());

    for (unsigned step = 1; step <= 502; ++step)
        cache.AddNewCacheData(10'000 * step, {1}, 2);
    EXPECT_FALSE(cache.IsHasChatData(2));
    EXPECT_TRUE(cache.IsHasChatData(3));
}

TEST_F(ChatTest, ANewNameCostsTheCard) {
    enter([](ServerHero& lin) {
        lin.wallets = {};
        lin.wallets.add(407u);
    });
    EXPECT_FALSE(hero().ChangeName(0, ""));
    EXPECT_TRUE(hero().ChangeName(0, "Yun"));
    EXPECT_EQ(takeRequests(), Ids{kChangeName.id});
    EXPECT_STREQ(hero().get_ShowName(), "Yun");
    EXPECT_EQ(serverHero().wallets.count(407u), 0);
}

class MailTest : public LeadHeroTest {
protected:
    static QXTipinfo& mail() { return *hero().mail->tipinfo; }

    TipinfoPtr deliver(int64_t id, const char* type, const char* title = "title") {
        NetPacket_Tipinfo tip;
        tip.tipId = id;
        tip.type = type;
        tip.title = title;
        tip.text = "text";
        receive(tip);
        return mail().FindTipinfo(id);
    }
};

TEST_F(MailTest, AMailIsListedReadAndTaken) {
    Witness listed(screens<MailScreens>().listingComplete);
    logIn();
    EXPECT_EQ(listed.take(), "()");
    const long long id = mail().FindTipinfo("SystemGift");
    ASSERT_TRUE(id);
    EXPECT_STREQ(mail().FindTipinfo(id)->title, "初入江湖");
    EXPECT_STREQ(mail().FindTipinfo(id)->content, "");

    app().netSend(kAskForMail(id));
    app().netSend(kAskForMailList(1));  // the mailbox lists them again
    takeRequests();
    EXPECT_EQ(mail().FindTipinfo(id)->attachments, serverHero().society.mails.at(0).attachments);

    const int gold = hero().GetCurrency(Money_Gold);
    EXPECT_FALSE(hero().mail->ExecuteTipinfo(id + 1));
    EXPECT_TRUE(hero().mail->ExecuteTipinfo(id));
    EXPECT_EQ(takeRequests(), (Ids{kAcceptNotice.id, kAskForNotices.id})) << "an empty list asks for more";
    EXPECT_TRUE(mail().entries.empty() && serverHero().society.mails.empty());
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold + 20);
    EXPECT_EQ(serverHero().wallets.count(401u), 3);
    expectSameNumbers();
}

TEST_F(MailTest, EntriesAreReplacedUpdatedAndDeletedWithTheirEvents) {
    logIn();
    std::string events;
    auto listening = mail().event.subscribe([&](TipInfoEvent what, long long id, XString type) {
        events += std::to_string(int(what)) + ":" + std::to_string(id) + type.c_str() + " ";
    });
    EXPECT_STREQ(deliver(9, "LossItem", "4")->title, "遗失物品-宝箱关卡奖励");
    EXPECT_STREQ(deliver(9, "LossItem", "3")->title, "遗失物品");
    deliver(-5, "LossItem");
    EXPECT_EQ(mail().FindTipinfo("LossItem"), -5);
    EXPECT_EQ(mail().FindTipinfo("lossitem"), 0);

    Witness listed(screens<MailScreens>().listingComplete);
    NetPacket_MailList page;
    page.mails = {{9, "other", "Other"}};
    receive(page);
    const TipinfoPtr kept = mail().FindTipinfo(9);
    EXPECT_STREQ(kept->type + kept->title + kept->content, "LossItem遗失物品text");
    EXPECT_EQ(listed.take(), "");

    receive(NetPacket_Int64(136, 9));
    receive(NetPacket_Int64(136, 9));
    EXPECT_EQ(events, "0:9LossItem 0:9LossItem 0:-5LossItem 2:9Other 1:9LossItem 1:9 ");
    EXPECT_EQ(takeRequests(), Ids());
}

TEST_F(MailTest, EachTypeHasItsAction) {
    logIn();
    const struct {
        const char* type;
        Ids requests;
        const char* boxTitle;
    } cases[] = {
        {"_PlantRipe", {kAcceptNotice.id}, nullptr},
        {"_ForgeEquip", {kAcceptNotice.id}, nullptr},
        {"_CleanPet", {}, nullptr},
        {"AthleticsAward", {kAcceptNotice.id}, "title"},
        {"RedeemCode", {kAcceptNotice.id}, "title"},
        {"ShootSunAward", {kAcceptNotice.id}, "大转盘排行榜奖励"},
    };
    for (const auto& [type, requests, boxTitle] : cases) {
        const TipinfoPtr entry = deliver(9, type);
        EXPECT_TRUE(entry->executor(nullptr, entry.get(), ""));
        EXPECT_EQ(takeRequests(), requests) << type;
        const std::string box = takeBox();
        EXPECT_TRUE(boxTitle ? box.find(boxTitle) != box.npos && box.find("text") != box.npos : box.empty())
            << type << box;
    }
    EXPECT_FALSE(deliver(9, "Letter")->executor);
}

TEST(TipParameters, AreSplitAtTheFirstEqualsSign) {
    std::map<XString, XString> params;
    QXTipinfo::_ParseParames(params, "b=1=2;;=x;a");
    EXPECT_STREQ(QXTipinfo::_ToParames(params), "a=;b=1=2;");
}

}  // namespace
