// A hero at the local server who has just the goods that a test gives him.
#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/netpkt/packets_wallet.h"
#include "tests/game/lead_hero_test.h"

// Items of the sample data.
enum SampleItem : unsigned {
    kCopperCoin = 1,
    kAxe = 101,
    kGreatAxe = 102,
    kSword = 103,
    kHelmet = 111,
    kBestAxe = 164,
    kGourd = 201,
    kGoldenGourd = 202,
    kBestGourd = 203,
    kBell = 211,
    kRuby = 301,
    kRuby2 = 302,
    kBestRuby = 304,
    kSapphire = 311,
    kPotion = 401,
    kTea = 402,
    kGinseng = 405,
    kRenameCard = 407,
    kLetter = 411,
    kShard = 412,
    kIron = 501,
    kBrocade = 502,
    kEgg = 601,
    kPetFood = 603,
    kWelcomeGift = 701,
};

class HeroWithGoodsTest : public LeadHeroTest {
protected:
    using enum Tarnhold::WalletClassify;
    using Items = std::vector<std::pair<unsigned, int>>;

    // He is of level 30, and has 1,000,000 copper and 1,000 gold.
    void logInWith(const Items& items, const Change& more = {}) {
        logIn([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Tarnhold::Money_Copper) = 1'000'000;
            hero.stored(Tarnhold::Money_Gold) = 1000;
            hero.wallets = {};
            hero.companions = {};
            for (auto [item, count] : items)
                hero.wallets.add(item, count);
            if (more) more(hero);
        });
    }

    static Tarnhold::QXWallet& wallet(Tarnhold::WalletClassify kind) { return *hero().get_Wallet(kind); }

    // These change the client's side only.
    static Tarnhold::GoodsPtr put(Tarnhold::WalletClassify kind, unsigned slot, unsigned item,
                                  int count = 1) {
        Tarnhold::GoodsPtr goods = Tarnhold::QXGoods::make(item);
        goods->stackOrDurability = count;
        wallet(kind).SwapItem(slot, goods, Tarnhold::WalletSynchClassify::Announce);
        return goods;
    }
    static void fillUp(Tarnhold::WalletClassify kind, unsigned leaveFree = 0) {
        while (wallet(kind).get_NumFreeSlot() > leaveFree)
            put(kind, unsigned(wallet(kind).FirstFreeSlot()), kSword);
    }

    // "yes" or "no" when nothing was said; else the toast, or what a box says is short.
    static std::string outcome(bool allowed) {
        std::string said = takeToast();
        const std::string box = takeBox();
        for (const char* shortage : {"铜币不足", "元宝不足"}) {
            if (box.find(shortage) != box.npos) said += shortage;
        }
        return allowed ? "yes" + said : said.empty() ? "no" : said;
    }
};
