// The members of every message in the order in which they travel, written down apart from the packet classes.
#pragma once

#include "Classes/netpkt/packets.h"
#include "tests/wire/line_reader.h"

namespace Tarnhold {

// ---- Plain values

FIELDS(NetPacket_Null)
FIELDS(NetPacket_Int, value)
FIELDS(NetPacket_IntInt, value, value2)
FIELDS(NetPacket_IntIntInt, value, value2, value3)
FIELDS(NetPacket_Int64, value)
FIELDS(NetPacket_IntInt64, value, value2)
FIELDS(NetPacket_IntIntInt64, value, value2, value3)
FIELDS(NetPacket_Guid, guid)
FIELDS(NetPacket_String, text)
FIELDS(NetPacket_IntString, value, text)
FIELDS(NetPacket_StringString, text, text2)
FIELDS(NetPacket_IntStringString, value, text, text2)
FIELDS(NetPacket_IntIntString, value, value2, text)
FIELDS(NetPacket_IntIntIntString, value, value2, value3, text)
FIELDS(NetPacket_3String, text, text2, text3)
FIELDS(NetPacket_4String, text, text2, text3, text4)
FIELDS(NetPacket_5String, text, text2, text3, text4, text5)

// ---- Connection and entry

FIELDS(NetPacket_Ping, value)
FIELDS(NetPacket_DownloadFile, size, offset, request, chunk)
FIELDS(NetPacket_PaymentOrderId, amount, If(amount > 0), order)
FIELDS(NetPacket_ListGameServer, defaultIndex, servers)
FIELDS(NetPacket_ListGameServer::ServerInfo, name, host, port, state, channels)
FIELDS(NetPacket_NewHero, name, profession)
FIELDS(NetPacket_LoadHero, name, showName, flags, copper, gold, level, xml, keptValue, guid, keptText,
       unusedText)
FIELDS(NetPacket_SynchSubject, majorIndex, minorIndex, name, xml)
FIELDS(NetPacket_EnableSubject, owner, minorIndex, name, xml)
FIELDS(NetPacket_DeleteSubject, name)
FIELDS(NetPacket_EnterScene, scene, pack, command, x, y, heroUnit)
FIELDS(NetPacket_AddHeroState, stateId, kind, count, seconds, extra, value, perMille)

// ---- Town

FIELDS(BattleData, values)
FIELDS(BattleData::Stat, x)
FIELDS(NetPacket_LoadPlayer, unit, level, x, y, name, showName, guild, profession, petId, petStars, fashion,
       vipLevel)
FIELDS(NetPacket_LoadPopulace, unit, populaceId, x, y, scale, flags)
FIELDS(NetPacket_LoadBuddy, values)
FIELDS(NetPacket_SynchPlayer, name, showName, profession, guild, unit, level, roleValue, displayValues,
       combat, stats)
FIELDS(NetPacket_SynchPlayersItems, unitIndex, items)
FIELDS(NetPacket_SynchBuddyOfPlayer, buddyId, If(buddyId), index, state, level, experience, unused, stats)
FIELDS(NetPacket_SynchBuddy, buddyId, If(buddyId), slot, state, flags, level, experience, unused)
FIELDS(UnitAtPoint, unit, x, y)
FIELDS(NetPacket_Server_MoveTo, UnitAtPoint(*this))
FIELDS(NetPacket_Server_TransmitTo, UnitAtPoint(*this))
FIELDS(NetPacket_SynchEquipExterior, value, value2)
FIELDS(NetPacket_SynchPlayerFashion, unit, fashion, vipLevel)

// ---- Goods and shops

FIELDS(GoodsNetDefine, itemId, slot, stackOrDurability, xml)
FIELDS(ItemCount, itemId, count)
FIELDS(NetPacket_WalletQuerySlot, unitIndex, wallet, slots)
FIELDS(NetPacket_WalletSlotChanged, unitIndex, wallet, stackChange, slot, If(wallet & 0x80), goods)
FIELDS(NetPacket_WalletSlotNumber, unitIndex, wallet, stackChange, slot, If(slot >= 0), stackOrDurability)
FIELDS(NetPacket_WalletRemoveSlot, unitIndex, wallet, slot)
FIELDS(NetPacket_WalletSynchClient, unitIndex, wallet, items)
FIELDS(NetPacket_WalletUseGoods, unitIndex, wallet, operation, slot, moneyKind, unused)
FIELDS(NetPacket_InalyGem, unitIndex, inlay, slot, gemSlotOrHole)
FIELDS(NetPacket_ForgeMagicEquip, unitIndex, stage, useGold, slot)
FIELDS(NetPacket_Advanced, unitIndex, wallet, slot)
FIELDS(NetPacket_AwardItemsShowTip, kind, items)
FIELDS(NetPacket_Store_Version, pageVersion, goodsVersion, stamp1, stamp2)
FIELDS(QXStorePageInfo, index, title, iconID, pageFlag, visiblePlayerLevel, visibleVipLevel)
FIELDS(StoreGoodsAttribute, goodsID, gameItemID, price, discountedPrice, isHot, isTimeLimit, timeLimitStart,
       limitLastTime, buyCount, buyCountPerDay, dayCount, totalCount, buyPlayerLevel, buyVipLevel, pageID,
       index, serverTime)
FIELDS(NetPacket_StorePage, pages)
FIELDS(NetPacket_StoreGoods, goods)
FIELDS(NetPacket_StoreAll, stamp1, stamp2, store.pages.size(), store.goods.size(),
       std::views::all(store.pages), std::views::values(store.goods))
FIELDS(NetPacket_StoreBuy, goodsId, countOrResult, dayCount, totalCount, unused)
FIELDS(NetPacket_VIPStore_Buy, vipLevel, result)
FIELDS(IAPSaleAttribute, icon, title, description, price, productId, paymentExtra, amount, hot, order,
       hasBonus, If(hasBonus), bonusRecordId, bonusText)
FIELDS(NetPacket_AuthGoodsInfo, goods)

// ---- Chat, mail, friends and farms

FIELDS(NetPacket_Msg, channel, text, sender, receiver, vipLevel)
FIELDS(NetPacket_VoiceChat, channel, sender, clipSize, clipId, seconds, clip.size(), If(!clip.empty()), clip)
FIELDS(NetPacket_VoiceChat_RequestData, clipId, channel, clip.size(), If(!clip.empty()), clip, If(true),
       seconds)
FIELDS(NetPacket_Tipinfo, tipId, announce, type, title, text, parameters)
FIELDS(MailListUnit, tipId, title, type)
FIELDS(NetPacket_MailList, mails, lastPage)
FIELDS(SocietyNetDefine, name, level, profession, flags, keptByte, shownNumber, stealableFields, keptValue)
FIELDS(NetPacket_UpdateSociety, SocietyNetDefine(*this))
FIELDS(NetPacket_FlashSociety, SocietyNetDefine(*this))
FIELDS(NetPacket_FriendFarmData, petHouse, throneLevel, gatheringSeconds, owner, gatherer, farmFields)
FIELDS(NetPacket_FriendFarmData::Field, unused, plant, quality, secondsToRipe, state)
FIELDS(NetPacket_Plant, field, plant, quality)
FIELDS(NetPacket_FriendBattle_FlushFriends, friends)
FIELDS(NetPacket_FriendBattle_FlushFriends::Friend, name, profession, level)
FIELDS(NetPacket_FriendBattle_StartBattle, scene, sceneId, companion, unused)
FIELDS(NetPacket_FriendBattle_SynchPassed, passed)

// ---- Guilds

FIELDS(NetPacket_SynchGuildInfo, level, experience, memberCount, rank, unused, heroContribution,
       savedContribution, clearTime, name, master, announcement, skills)
FIELDS(NetPacket_SynchGuildInfo::Skill, experience, skillId)
FIELDS(GuildListNetDefine, name, secondName, level, memberCount, flags, shownNumber)
FIELDS(NetPacket_SynchGuildList, start, total, stamp, guilds, rankedNames)
FIELDS(ApplicantListNetDefine, name, level, profession)
FIELDS(NetPacket_SynchApplicantList, applicants)
FIELDS(NetPacket_SynchApplicant, ApplicantListNetDefine(*this))
FIELDS(GuildMemberNetDefine, name, level, profession, flags, contribution, combat)
FIELDS(NetPacket_SynchGuildMemberList, members)
FIELDS(NetPacket_SynchMember, GuildMemberNetDefine(*this))
FIELDS(NetPacket_SynSkill, index, skill)
FIELDS(NetPacket_FirstGuildList, mode, If(mode == 0), guild, leader, members, elders,
       If(mode >= 1 && mode <= 3), changedList, changedName)
FIELDS(NetPacket_GuildHelpInfo, name, combat, stats)

// ---- Battles

FIELDS(MonsterFlash, unit, npcId, x, y)
FIELDS(NetPacket_EnterBattleScene, heroUnit, instance, difficultyId, sceneId, newbie, monsters)
FIELDS(NetPacket_EnterNextBattleScene, sceneId, unused, monsters)
FIELDS(NetPacket_LeaveBattleScene, x, y, showResult, result)
FIELDS(NetPacket_EnterWroldBoss, heroUnit, instance, unused, sceneId, bossNpcId, bossX, bossY)
FIELDS(NetPacket_EnterJJC_NpcRival, heroUnit, instance, sceneId, rivalNpcId)
FIELDS(NetPacket_EnterJJC_HeroRival, heroUnit, instance, sceneId, rivalName, rivalProfession, rivalFashion,
       rivalStats, rivalSkills)
FIELDS(NetPacket_EnterPK_HeroRival, heroUnit, heroX, heroY, heroSeed, instance, sceneId, rivalName, rivalUnit,
       rivalX, rivalY, rivalProfession, rivalFashion, rivalSeed, rivalLife, rivalStats, rivalSkills)
FIELDS(NetPacket_EnterTimePrision, heroUnit, instance, sceneId, floor, monsters, unused)
FIELDS(NetPacket_FlashMonster, monsters)
FIELDS(NetPacket_LoadBattlePlayer, unit, x, y, name, showName, profession, fashion, flags, skills)
FIELDS(NetPacket_CastSkill, skillId, instance, unit, cell.x, cell.y, unused, castTime, faceLeft)
FIELDS(NetPacket_CastSkill_S2C, skillId, instance, unit)
FIELDS(NetPacket_CastSkill_Player, skillId, unit, x, y, facing, seed)
FIELDS(NetPacket_SkillAttack, kind, instance, unit, origin.x, origin.y, skillId, cell.x, cell.y, unused,
       cooldown, hits.size(), faceLeft, moveX, std::views::all(hits), displaced)
FIELDS(NetPacket_SkillAttack::Hit, unit, cell.x, cell.y)
FIELDS(NetPacket_SkillAttack::Displaced, unit, x, superArmour)
FIELDS(NetPacket_RoleDead, unit)
FIELDS(NetPacket_BattleBuffAdd, key, unit, buffId, count, seconds, unused)
FIELDS(NetPacket_BattleBuffCount, key, unit, count)
FIELDS(NetPacket_BattleCompleteResult, stars, unused, unused2, seconds, unused3, chestGold, chestCopper,
       firstKill)
FIELDS(NetPacket_JJCBattleCompleteResult, won, seconds, chestGold)
FIELDS(NetPacket_ResultAward, item, paid, chest, opened)
FIELDS(NetPacket_BattleAward, money, unused, secondAward, experience, kind, texts, items)
FIELDS(NetPacket_Sweep, copper, experience, item)
using SweptItem = decltype(NetPacket_SweepTen::items)::value_type;
// An element of `items` is a pair, with no message class of its own, but LineReader::member()
// needs a Fields specialization for whatever an element is. The alias takes the type from the
// container itself, so it is exactly the one deduced there, including any const on the key; a
// specialization for a nearly equal pair would not be found and the comparison would not compile.
// The number of items is compared first, as `.items.size()`, then each pair in the container's
// order, as `.items[0].first`, `.items[0].second`, `.items[1].first` and so on.
FIELDS(SweptItem, first, second)
FIELDS(NetPacket_SweepTen, copper, experience, items)

// ---- Arena, soul robbing and top lists

FIELDS(NetPacket_AthleticsRecord, rank, challengesUsed, challengesBought, cooldownSeconds, refreshSeconds)
FIELDS(NetPacket_AthleticsForward, rivals)
FIELDS(NetPacket_AthleticsForward::AthleticsUnit, rivalId, rank, levelOrNpc, combat, name, profession,
       vipLevel)
FIELDS(NetPacket_AthleticsHistory, lines)
FIELDS(NetPacket_AthleticsAward, kind, values)
FIELDS(NetPacket_AthleticsTopList, entries)
FIELDS(NetPacket_AthleticsTopList::Entry, fashionOrNpc, combat, unused, name, profession)
FIELDS(NetPacket_TopList, kind, entries)
FIELDS(NetPacket_TopList::Entry, value, value2, name, value3)
FIELDS(RobSoulTarget, name, level, heroId, soul, percent)
FIELDS(NetPacket_RobSoulFlushList, seconds, round, targets)
FIELDS(NetPacket_RobSoulAward, soulWon, soul, percent, target)
FIELDS(NetPacket_RobSoulFlushInfo, soul, inspireLevel, fought, phaseAndSeconds, fightsBought, bought, percent)
FIELDS(NetPacket_RobSoulCircleAward, copper, heavenSoul, lifeSoul)
FIELDS(NetPacket_RobSoulFlushChallenge, slot, target)
FIELDS(TopListEntry, name, value)
FIELDS(NetPacket_TimePrisionTopList, seconds, ownRank, entries)
FIELDS(NetPacket_SoltTopList, kind, firstProfession, firstFashion, ownRank, unused, entries)
FIELDS(NetPacket_PetSoltTopList, unused, unusedText, ownRank, unused2, firstProfession, firstFashion, entries)
FIELDS(NetPacket_PetSoltTopList::Entry, owner, pet, quality, combat)

// ---- World boss and dynasty war

FIELDS(DefineGlobeBossRank, rank, damage, name)
FIELDS(NetPacket_GlobalBoss_Info, circle, infoValue, life, maxLife, unused, freeRevive)
FIELDS(NetPacket_GlobalBoss_Award, damage, award, award2, unused, killed, items)
FIELDS(NetPacket_GlobalBoss_RankDamage, rank, damage)
FIELDS(NetPacket_GlobalBoss_RankName, rank, name)
FIELDS(NetPacket_GlobalBoss_RankUnit, DefineGlobeBossRank(*this))
FIELDS(NetPacket_GlobalBoss_TopRankUp, rank, places)
FIELDS(NetPacket_GlobalBoss_Damages, damages)
FIELDS(NetPacket_GlobalBoss_MyRankList, ranks)
FIELDS(NetPacket_GlobalBoss_TopList, ranks)
FIELDS(DynastyTop10Info, unused, score, unused2, name)
FIELDS(NetPacket_Dynasty_RankList, unused, side, ranks)
FIELDS(NetPacket_SelfInfo, wins, fights, shownValues, points, side, mayJoin)
FIELDS(NetPacket_Enter_Dynasty_UpdataBuff, life, stats)

// ---- Pets, famous people and the spirit

FIELDS(PetNetDefine, petId, experience, level, quality, stars, strength, intelligence, physique, carried,
       followSlot, eggId, internalDans)
FIELDS(NetPacket_AddPet, PetNetDefine(*this))
FIELDS(NetPacketSynchPet, owner, PetNetDefine(*this))
FIELDS(NetPacket_GobbleUpArray, pet, eatenPets, bagSlots)
FIELDS(NetPacket_SynchPlayerPet, unit, petId, petStars)
FIELDS(PetAptitudes, pet, strength, intelligence, physique)
FIELDS(NetPacket_PetResetAtt, PetAptitudes(*this))
FIELDS(NetPacket_PetSureReset, PetAptitudes(*this))
FIELDS(NetPacket_FamousConnect, famousId, operation, slot, unused, gold)
FIELDS(NetPacket_ChangeFamous, operation, famousId, relationLevel, giftBits, relation, acquisitionKind,
       acquisitionId, show)
FIELDS(NetPacket_FamousUpdate, famous, time)
FIELDS(NetPacket_FamousVisit, famousId, operation, event, success, money, target, goodsType)
FIELDS(NetPacket_OriginalSpirit, kind)
FIELDS(NetPacket_OriginalSpiritSyn, timesToday)
FIELDS(NetPacket_OriginalSpiritAttri, changes)
FIELDS(NetPacket_OriginalSpiritAttri::Change, stat, amount)

// ---- Achievements, activities, lotteries and gifts

FIELDS(AchievementAttribute, ID, type, Name, steps)
FIELDS(Achievement_SubAttribute, goal, ID, specialValue, gold, battleStage)
FIELDS(NetPacket_Achievement, achievements)
FIELDS(AchievementProgress, type, bParameter, nParameter, strParameter)
FIELDS(NetPacket_AchievementUpdate, unused, progress)
using ProgressOfType = decltype(NetPacket_AchievementProgress::progress)::value_type;
// An entry travels as its key, then the whole progress, then the gift flags. `second` is compared
// through the line of AchievementProgress above, which leaves out `giftFlags`; they are named here
// because in this message they follow the four members. Named in that line instead, they would be
// looked for wherever an AchievementProgress is compared. An entry with key 12 thus gives 12, then
// type, bParameter, nParameter and strParameter, then the flags. If the key equals the progress's
// own type, that number stands twice in a row in values.txt, and both must stay.
FIELDS(ProgressOfType, first, second, second.giftFlags)
FIELDS(NetPacket_AchievementProgress, progress)
FIELDS(NetPacket_AchievementAwardGift, type, step, result, giftFlags)
FIELDS(NetPacket_NotifyPointMainScenne, point)
FIELDS(NetPacket_MissionDaily_FlushAll, counters)
FIELDS(NetPacket_MissionDaily_Award, taken)
FIELDS(NetPacket_ShootSunInfo, freeShots, secondsLeft, points, giftsTaken, secondsToNextStart)
FIELDS(NetPacket_ShootSunRecords, records)
FIELDS(NetPacket_ShootSunRecords::Record, name, itemOrProfession)
FIELDS(NetPacket_LotteryDrawInfo, freeDraws, cooldownSeconds, drawsToday)
FIELDS(NetPacket_LandRewardServer, value, kind)
FIELDS(NetPacket_LoginSevenDay, operation, value)
FIELDS(NetPacket_Active, type, value, operation)
FIELDS(NetPacket_BattleActivityServer, battle, activity, doubled)

}  // namespace Tarnhold
