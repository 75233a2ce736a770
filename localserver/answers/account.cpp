// The one account. It belongs to whoever comes first, and nobody else's login ever replaces it.
#include <algorithm>

#include "Classes/netpkt/requests/hero.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr char kUnusable[] = "账号或密码不可用";

void admit(Session& session, Topic topic) {
    session.loggedIn = true;
    session.wrongPasswords = 0;
    session.world.hasSignedIn = false;
    session.confirm(topic);
    sendHeroOrAskForOne(session);
}

// The others may change his figures, which stay as they were when he came. But a state may end in any fight.
bool isToldInBattle(const XString& subject) {
    const char* const kTold[] = {
        QXMissionSubject::kName,     QXTimePoolSubject::kName,       QXHomeSubject::kName,
        QXGuildSubject::kName,       QXBattleSchedule::kName,        QXTimePrisionSubject::kName,
        QXGameActivity::kName,       QXBattleActivitySubject::kName, QXActiteSubject::kName,
        QXAchievementSubject::kName, QXHeroStateSubject::kName};
    return std::ranges::any_of(kTold, [&](const char* told) { return subject == told; });
}

}  // namespace

// Accounts are made on the platform, so the first login needs no creation before it.
void answerLogin(Session& session, const NetPacket_5String& request) {
    Player& player = session.world.player;
    session.loggedIn = false;
    if (player.account.IsEmpty()) {
        if (!player.setAccount(request.text, request.text2)) return session.refuse(Topic::login, kUnusable);
    } else if (request.text != player.account || !player.hasPassword(request.text2)) {
        ++session.wrongPasswords;
        return session.refuse(Topic::login, "账号或密码错误");
    }
    admit(session, Topic::login);
}

void answerNewAccount(Session& session, const NetPacket_5String& request) {
    Player& player = session.world.player;
    if (!player.account.IsEmpty()) return session.refuse(Topic::newAccount, "本服务器已有账号，请直接登录");
    if (!player.setAccount(request.text, request.text2)) return session.refuse(Topic::newAccount, kUnusable);
    session.send(NetPacket_IntStringString(request.id, 0, player.account));
    admit(session, Topic::newAccount);
}

void answerBindAccount(Session& session, const NetPacket_5String& request) {
    Player& player = session.world.player;
    if (!player.setAccount(request.text, request.text2)) return session.refuse(Topic::password, kUnusable);
    session.send(NetPacket_StringString(request.id, player.account));
    session.confirm(Topic::password, "账号绑定成功");
}

// Before the new password stands the old one or, from inside the game, the account.
void answerNewPassword(Session& session, const NetPacket_4String& request) {
    Player& player = session.world.player;
    if (request.text != player.account && !player.hasPassword(request.text)) {
        return session.refuse(Topic::password, "原密码错误");
    }
    if (!player.setAccount(player.account, request.text2)) return session.refuse(Topic::password, kUnusable);
    session.confirm(Topic::password, "密码修改成功");
}

// There is no platform to ask. The answer names the value that it is for.
void answerAuthQuery(Session& session, const NetPacket_StringString& request) {
    session.send(NetPacket_StringString(request.id, "ok", request.text2));
}

// After a lost connection the client shows the hero's name and identifier, and plays on.
void answerReconnect(Session& session, const NetPacket_StringString& request) {
    const auto& hero = session.world.player.hero;
    session.loggedIn = hero && _String2Guid(request.text2) == hero->guid;
    if (!session.loggedIn) return session.refuse(Topic::backToLogin, "登录已失效，请重新登录");
    session.hasArrived = true;
    session.confirm(Topic::other);
    if (request.text != hero->name) session.send(NetPacket_String(kChangeName.id, hero->name));
    passMidnight(session);  // which may have come meanwhile
    // Any answer may have been lost, and what he owns has changed without his knowledge.
    sendGoodsAgain(session);
    tellOfNumbers(session);
    tellOfOffers(session);
    tellOfSkills(session);
    std::ranges::copy(session.world.removals, std::back_inserter(session.answers));
    answerMailList(session, NetPacket_Int());
    // He fights on, if it isn't over. The client looks whether a level is new to him before it learns his
    // grade.
    if (const auto battle = session.world.battle) battle->resume(session);
    const bool fights = bool(session.world.battle);
    if (!fights) {
        sendCompanions(session);
        changeFashion(session, session.hero().fashionClassify, false);
        tellOfSlots(session);
    }
    for (const Subject& subject : subjectsOf(session.hero())) {
        if (subject.name != QXSkillSubject::kName && (!fights || isToldInBattle(subject.name)))
            sendSubject(session, subject);
    }
    offerAptitudes(session);
    offerTraining(session);
    // Or he may have missed a change of maps, and who came and went.
    if (!fights) welcome(session);
}

}  // namespace localserver
