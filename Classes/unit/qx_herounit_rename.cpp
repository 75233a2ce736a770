// What the profile keeps under a hero's name goes with him when he is renamed, and is not for a namesake.
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/profile_name.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {

namespace {

// The guide's steps, the stages that have appeared, and his private conversations.
constexpr const char* kSectionsByHero[] = {"CLeadInfoLayer", "ShowStage", "Chat"};

void renameIn(XmlNode& section, const XString& before, const XString& now) {
    XmlNode* kept = section.FindFirstNode(before);
    if (!kept) return;
    section.DelNode(now, true);  // of somebody who had that name before him
    kept->name = now;
}

}  // namespace

// On another server somebody may have had his name. What that one has been shown is still new to him.
void QXHeroUnit::ForgetNamesake() const {
    for (const char* section : {"CLeadInfoLayer", "ShowStage"}) {
        if (XmlNode* heroes = gameApp().profileDoc.FindFirstNode(section))
            heroes->DelNode(profileStep(get_Name()), true);
    }
}

void QXHeroUnit::OnNameChanged(const XString& name) {
    if (!role) return;
    const XString before = std::exchange(role->Name, name);
    if (role->showName == before) role->showName = name;
    if (before != name) {
        for (const char* section : kSectionsByHero) {
            if (XmlNode* heroes = gameApp().profileDoc.FindFirstNode(section))
                renameIn(*heroes, profileStep(before), profileStep(name));
        }
        subjects_.forEach([&](QXSubject& subject) { subject.OnOwnerNameChanged(before, name); });
    }
    ShowNameLabel();
    playerEvent(PlayerEvent::NameChanged, 0);
}

}  // namespace Tarnhold
