// The server's word on the hero's skills.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {
namespace {

QXSkillSubject* leadSkills() {
    return leadSubject(&HeroParts::skillSubject);
}

struct Placed {
    unsigned skill, slot;
};

// Some servers answer as the game asks, with the skill first, others with the slot.
Placed placed(const NetPacket_IntInt& packet) {
    const unsigned first = unsigned(packet.value), second = unsigned(packet.value2);
    return first < MAX_CONFIG_SKILLS && second >= MAX_CONFIG_SKILLS ? Placed{second, first}
                                                                    : Placed{first, second};
}

}  // namespace

void ProcessPacket_SkillShortcutKey(TcpClient*, NetPacket_IntInt& packet) {
    const auto [skill, key] = placed(packet);
    if (auto skills = leadSkills()) skills->SynchShortcutKey(skill, key);
}

void ProcessPacket_SkillLearn(TcpClient*, NetPacket_Int& packet) {
    if (auto skills = leadSkills()) skills->SynchLearnNewSkill(unsigned(packet.value));
}

void ProcessPacket_SkillSetPassive(TcpClient*, NetPacket_IntInt& packet) {
    const auto [skill, slot] = placed(packet);
    if (auto skills = leadSkills()) skills->OnSetPassiveSkill(skill, slot);
}

void ProcessPacket_SkillSetXP(TcpClient*, NetPacket_Int& packet) {
    if (auto skills = leadSkills()) skills->OnSetXPSkill(unsigned(packet.value));
}

void ProcessPacket_SkillSetFamous(TcpClient*, NetPacket_IntInt& packet) {
    const auto [skill, slot] = placed(packet);
    if (auto skills = leadSkills()) skills->OnSetFamousSkill(skill, slot);
}

}  // namespace Tarnhold
