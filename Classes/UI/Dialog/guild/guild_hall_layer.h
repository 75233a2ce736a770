// The guild's hall: its level, the day's gift for its members, and the prayers with which they raise it. A
// child of the guild's activity page.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXGuild;
class HeroParts;

class CGuildHallLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CGuildHallLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/society/ui_config_guild_hall.xml";

    bool initAfterCreate() override;
    void renew() override;

private:
    bool needParts(const engine::Node* box, std::initializer_list<int> tags) const;
    const engine::Node* rowOf(unsigned kind) const;  // a kind of prayer
    void fillRows();
    void showLevel(const QXGuild& guild);
    void showGifts(const QXGuild& guild, bool taken);
    void showPrayers(const HeroParts& hero, int prayers);

    void pray(unsigned kind);
    void btnContribution0(engine::Object*) { pray(0); }
    void btnContribution1(engine::Object*) { pray(1); }
    void btnContribution2(engine::Object*) { pray(2); }
    void btnOkUp(engine::Object*);
    void btnOkGetTiLi(engine::Object*);

    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
