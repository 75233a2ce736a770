// The clear layer above the town's HUD. It shows what the hero gains, without a dialog: floating notices, the
// pop-ups of awards and of missing materials, and the effects of missions.
#pragma once

#include <optional>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/hud/item_notices.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class ActivityAwardResultLayer;
class MaterialRequestLayer;
class HeroParts;
enum SingleValueClassify : int;

class CMainGameFuncLayer : public CommonLayer {
public:
    bool initAfterCreate() override;
    // It listens to the hero while it is on stage.
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void hearHero(bool hears);
    void subscribeToNews();  // the town's; a battle has an overlay of its own, which would tell them twice

    // ---- Notices of values

    void addValueCtlData(ValueIconShow kind, int change);                // a line: "铜币+100"
    void addValueCtlData(ValueIconShow kind, int newValue, int change);  // a counter that runs
    // Only a rising text is shown. Without a colour it has the layout's.
    void setValueCtlData(ValueIconShow kind, const XString& text, bool rising,
                         std::optional<engine::Rgb> colour = {});
    void setValueIconShow(ValueIconShow kind) { skippedKind_ = kind; }  // drops the next notice of that kind

    // ---- Notices of items

    void setValueCtlData(const ItemAttribute* item, int count) { itemNotices_.show(item, count); }
    void awardItem(const std::vector<ItemCount>& items);
    void awardItem(unsigned itemId, unsigned count);

    // ---- Pop-ups; null when one cannot be built

    ActivityAwardResultLayer* awardItem(const XString& text, const std::vector<ItemCount>& items);
    ActivityAwardResultLayer* awardItem(const XString& text, unsigned itemId, unsigned count);
    bool isAwardItemLayerShow() const;
    bool hasOpenAwards() const;  // one that is not about to go
    MaterialRequestLayer* showMaterialLayer(const ItemAttribute* item);
    void setMaterialVisible(bool visible);

    bool isPlayingEffect() const;
    bool isTellingGains() const {
        return isPlayingEffect() || valueNotices_.areShowing() || itemNotices_.areShowing();
    }

    void showEffect(const XString& file, float scale);  // once, in place of one that still plays
    bool hasRoomForEffects() const;                     // no dialog but a talk is open
    void makeRoomForDialog();                           // one has opened over what plays

private:
    void subscribeToHero(HeroParts& hero);
    void onExperienceChanged(SingleValueClassify part);
    void tellExperience();

    bool skips(ValueIconShow kind);
    static void fly(IconValueCtl_Anime& notice, bool up);

    engine::Node *counters_ = nullptr, *gains_ = nullptr;  // hold the notices
    Notices<IconValueCtl_Anime> valueNotices_;
    ItemNotices itemNotices_;
    std::vector<ActivityAwardResultLayer*> awardPopups_;
    MaterialRequestLayer* materialPopup_ = nullptr;
    ValueIconShow skippedKind_ = ValueIcon_None;
    bool hears_ = false;
    int totalExperience_ = 0;  // that has been told
    Tovic::Subscriptions heroSubscriptions_, newsSubscriptions_;
};

}  // namespace Tarnhold
