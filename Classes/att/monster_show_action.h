// The family of rules that make up a monster's entrance: each is one step of it.
#pragma once

#include "Classes/att/rule.h"

namespace Tarnhold {

class QXBattleUnit;

class MonsterShowActionAtt : public Rule<MonsterShowActionAtt> {
public:
    uint32_t delay = 0;  // ms

    static REF<MonsterShowActionAtt> Create(uint64_t id) { return CreateEffector(id); }

    virtual void OnShow(QXBattleUnit* /*monster*/) const {}
    virtual void CollectRefs(std::vector<XString>& /*files*/) const {}  // appends what it will load

    void fields(XmlFields& x) override { x("Delay", delay); }
};

}  // namespace Tarnhold
