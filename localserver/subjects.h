// The subjects that the server sends at a login, and the function that writes each one's element. These stand
// with their feature's answers. The client makes the other subjects itself.
#pragma once

#include <functional>

#include "Classes/att/xml_fields.h"
#include "localserver/player.h"

// clang-format off
#define LOCAL_SERVER_SUBJECTS(SUBJECT) \
    /* skills and fashion */ \
    SUBJECT("Skill", writeSkills) \
    SUBJECT("Fashion", writeFashion) \
    /* missions */ \
    SUBJECT("BattleSchedule", writeBattleSchedule) \
    SUBJECT("Mission", writeMissions) \
    SUBJECT("Achievement", writeAchievements) \
    SUBJECT("Active", writeActiveness) \
    SUBJECT("Activity", writeActivities) \
    SUBJECT("BattleActivity", writeBattleActivities) \
    SUBJECT("FixTime", writeTea) \
    SUBJECT("ExpActivity", writeWorship) \
    /* pets and home */ \
    SUBJECT("Home", writeHome) \
    /* society */ \
    SUBJECT("Society", writeSociety) \
    SUBJECT("Guild", writeGuild) \
    /* contests */ \
    SUBJECT("Famous", writeFamous) \
    SUBJECT("CultureGod", writeSpirit) \
    SUBJECT("TimePrision", writeTower) \
    SUBJECT("PKActivity", writeDuels) \
    /* offers */ \
    SUBJECT("VIPStore", writeVipBags) \
    SUBJECT("ExchangeCoin", writeCoinExchanges) \
    SUBJECT("MonthlyCard", writeMonthlyCard) \
    SUBJECT("RewardSubject", writeLoginReward) \
    SUBJECT("LoginSevenSubject", writeSevenDays) \
    SUBJECT("LotteryDraw", writeWheel) \
    SUBJECT("ShootSun", writeLuxuryLottery) \
    SUBJECT("MoJin", writeTombs) \
    /* timers and states */ \
    SUBJECT("HeroState", writeStates) \
    SUBJECT("TimePool", writeTimePool)
// clang-format on

namespace localserver {

struct Session;

#define SUBJECT(name, function) void function(Hero& hero, Tarnhold::XmlFields& x);
LOCAL_SERVER_SUBJECTS(SUBJECT)
#undef SUBJECT

// Those that the hero has as they stand, then the others of the table.
std::vector<Subject> subjectsOf(Hero& hero);

// The text of a document of one element.
XString documentOf(const char* name, const std::function<void(Tarnhold::XmlFields&)>& write);

// Replaces one that the client has.
void sendSubject(Session& session, const Subject& subject);
void sendSubject(Session& session, const char* name, void (*write)(Hero& hero, Tarnhold::XmlFields& x));

}  // namespace localserver
