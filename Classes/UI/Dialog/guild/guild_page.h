// A page of the guild dialog, which has a line in the table of guild_layer.cpp. It is built when it is first
// shown.
#pragma once

#include <functional>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class QXGuild;
class QXGuildSubject;
enum class GuildEvent : int;

class GuildPage : public CommonLayer {
public:
    // Also while it is hidden.
    virtual void OnGuildChanged(GuildEvent event, int value, const XString& text) = 0;

protected:
    // A dialog over this page, built at its first use.
    template <class Popup>
    Popup* openPopup(Popup*& popup) {
        if (!popup) popup = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this);
        if (popup) popup->setVisible(true);
        return popup;
    }
};

stl::shared_ptr<QXGuild> ownGuild();  // empty for a hero without one

// When the player has said yes: the hero may have lost his guild meanwhile, which the action then says.
void askForGuild(const XString& question, const std::function<void(QXGuildSubject&)>& action);

}  // namespace Tarnhold
