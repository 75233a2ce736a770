// The way to the player's hero, for handlers, rules and screens.
#pragma once

#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

class BattleManager;
class QXHeroUnit;

// Each is empty while there is no hero, or he holds no such subject.

stl::shared_ptr<HeroParts> leadHero();
stl::shared_ptr<QXHeroUnit> leadUnit();  // the same, for who wants his figure, his name or his goods
stl::shared_ptr<BattleManager> heroController();
bool isHeroHimself(const XString& name);
// In the same letter case, too: whom he talks to, befriends or challenges may differ from him in that alone.
bool isHeroToTheLetter(const XString& name);

// if (auto boss = leadSubject<QXGlobalBossSubject>()) …
template <class Subject>
stl::shared_ptr<Subject> leadSubject() {
    auto hero = leadHero();
    return hero ? hero->QuerySubject<Subject>() : nullptr;
}

// if (auto home = leadSubject(&HeroParts::homeSubject)) …, which is also empty while he is loading.
template <class Subject>
Subject* leadSubject(Subject* TypedSubjects::*pointer) {
    auto hero = leadHero();
    return hero ? (*hero).*pointer : nullptr;
}

}  // namespace Tarnhold
