// The server's word on the hero's skills. Where a message has two numbers, the skill comes first.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {
namespace {

QXSkillSubject* leadSkills() {
    return leadSubject(&HeroParts::skillSubject);
}

}  // namespace

void ProcessPacket_SkillShortcutKey(TcpClient*, NetPacket_IntInt& packet) {
    if (auto skills = leadSkills()) skills->SynchShortcutKey(unsigned(packet.value), unsigned(packet.value2));
}

void ProcessPacket_SkillLearn(TcpClient*, NetPacket_Int& packet) {
    if (auto skills = leadSkills()) skills->SynchLearnNewSkill(unsigned(packet.value));
}

void ProcessPacket_SkillSetPassive(TcpClient*, NetPacket_IntInt& packet) {
    if (auto skills = leadSkills())
        skills->OnSetPassiveSkill(unsigned(packet.value), unsigned(packet.value2));
}

void ProcessPacket_SkillSetXP(TcpClient*, NetPacket_Int& packet) {
    if (auto skills = leadSkills()) skills->OnSetXPSkill(unsigned(packet.value));
}

void ProcessPacket_SkillSetFamous(TcpClient*, NetPacket_IntInt& packet) {
    if (auto skills = leadSkills()) skills->OnSetFamousSkill(unsigned(packet.value), unsigned(packet.value2));
}

}  // namespace Tarnhold
