// The presents that a famous person likes. The hero gives them from his bag, or buys them on the spot.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/text.h"

namespace Tarnhold {

class FamousAttribute;
class FamousInfoLayer;
struct ItemCountGuid;

class CFamousAdvancedRelationLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_advancedfamous_layer.xml";
    static constexpr float kSlideSeconds = 0.5f;
    LAYOUT_CALLBACKS(CFamousAdvancedRelationLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    void setPage(FamousInfoLayer* page) { page_ = page; }
    // The skill that he may teach; null for none.
    void SetFamousGuid(const FamousAttribute& record, const _GUID& skill) {
        record_ = &record;
        skill_ = skill;
    }
    void SetEffect(engine::Point target);  // in world space

private:
    static constexpr int kSlots = 4;

    const ItemCountGuid* presentAt(int slot) const;  // null for a slot that this person leaves empty
    engine::Node* slotNode(int slot) const;
    void showPresents();
    void updateCounts();
    void slide(bool in);
    void OutEnd();
    void End();

    void OnBtnCallBack(engine::Object* button);
    void btnGiveGold(engine::Object* sender);
    void actionMainBtnActionEnd();

    FamousInfoLayer* page_ = nullptr;
    const FamousAttribute* record_ = nullptr;
    _GUID skill_;
    engine::Node* panel_ = nullptr;
    engine::Point restingPlace_;  // of the panel, which slides
    int slot_ = 0;                // the one chosen last
};

}  // namespace Tarnhold
