// The hero's name, and what the profile on the device keeps of him.
#include <algorithm>

#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/profile_name.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/text.h"

namespace Tarnhold {

// His first name on this device, or a longer step when that one is a namesake's from another server. The
// server's number for him finds it again, also under a new name.
XString QXHeroUnit::ProfileStep(bool isNew) const {
    XmlNode& profile = gameApp().profileDoc;
    XString& own = profile.AddAttribEx("Heroes/" + _Guid2StringA(guid));
    if (!own.IsEmpty()) return own;
    const XmlNode& heroes = *profile.FindFirstNode("Heroes");
    auto isAnothers = [&](const XString& step) {
        for (int i = 0; i < heroes.attribCount(); ++i) {
            if (heroes.attribValue(i) == step) return true;
        }
        // Profiles from before the numbers don't tell whose a step is. Nothing is of a hero just made.
        return isNew && std::ranges::any_of(profile.children(), [&](const REF<XmlNode>& section) {
                   return section->FindFirstNode(step) != nullptr;
               });
    };
    XString step = profileStep(get_Name());
    while (isAnothers(step))
        step += "_x00_";
    return own = step;
}

void QXHeroUnit::OnNameChanged(const XString& name) {
    if (!role) return;
    const XString before = std::exchange(role->Name, name);
    if (role->showName == before) role->showName = name;
    if (before != name)
        subjects_.forEach([&](QXSubject& subject) { subject.OnOwnerNameChanged(before, name); });
    ShowNameLabel();
    playerEvent(PlayerEvent::NameChanged, 0);
}

}  // namespace Tarnhold
