// The hero's name, and what the profile on the device keeps of him.
#include <algorithm>

#include "Classes/att/role_attribute.h"
#include "Classes/common/profile_name.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "foundation/text.h"

namespace Tarnhold {

namespace {

constexpr char kHeroes[] = "Heroes";  // each one's step, by his number

bool isTaken(const XmlNode& profile, const XString& step) {
    const XmlNode* heroes = profile.FindFirstNode(kHeroes);
    for (int i = 0; heroes && i < heroes->attribCount(); ++i) {
        if (heroes->attribValue(i) == step) return true;
    }
    return false;
}

bool holdsAnything(const XmlNode& profile, const XString& step) {
    return std::ranges::any_of(profile.children(),
                               [&](const auto& section) { return section->FindFirstNode(step); });
}

}  // namespace

const XString& HeroParts::get_Name() const {
    return unit().get_Name();
}

const XString& HeroParts::get_ShowName() const {
    return unit().get_ShowName();
}

// The name under which this device first knew him, made longer when a namesake has it, who may live on
// another server. The server's number for him finds it again after a change of his name.
XString HeroParts::ProfileStep(bool isNew) const {
    if (!guid) return profileStep(get_Name());
    XmlNode& profile = game().profileDoc;
    const XString path = XString(kHeroes) + "/" + _Guid2StringA(guid);
    XString step = profile.FindAttribValueEx(path);
    if (!step.IsEmpty() && !isNew) return step;

    // Older profiles don't number their heroes: what they keep under his plain name is his, if he is not new.
    step = profileStep(get_Name());
    for (bool mayHold = !isNew; isTaken(profile, step) || (!mayHold && holdsAnything(profile, step));
         mayHold = false)
        step += "_x00_";
    return profile.AddAttribEx(path) = step;
}

bool HeroParts::ChangeName(unsigned slot, const XString& name) {
    const auto request = kChangeName(int32_t(slot), name);
    // A pasted name may be too long for any message.
    return !name.IsEmpty() && request.frame().size() <= UINT16_MAX && sendRequest(request);
}

void QXHeroUnit::OnNameChanged(const XString& name) {
    if (!role) return;
    const XString before = std::exchange(role->Name, name);
    if (role->showName == before) role->showName = name;
    if (before != name)
        get_Subjects().forEach([&](QXSubject& subject) { subject.OnOwnerNameChanged(before, name); });
    ShowNameLabel();
    playerEvent(PlayerEvent::NameChanged, 0);
}

}  // namespace Tarnhold
