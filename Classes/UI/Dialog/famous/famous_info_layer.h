// One famous person: how the hero stands with him, what that has brought and will bring, and how they can
// meet. Presents are given over the right half.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CFamousAdvancedRelationLayer;
class CFamousLayer;
class CProgressTimer;
class FamousAttribute;
class SkillAttribute;
class SkillDescCtl;
class TimeCountCtl;

class FamousInfoLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_famous_info_layer.xml";
    LAYOUT_CALLBACKS(FamousInfoLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void callbackVisibleTrue() override;

    void setDialog(CFamousLayer* dialog) { dialog_ = dialog; }
    void showPerson(const FamousAttribute& record);
    void setListener(const Tovic::Delegate<void()>& closed) { closed_ = closed; }  // called once

    // ---- What the server tells

    void VisitEvent(unsigned id, bool running);           // that person has set out, or is back
    void UpdateVisitTime(unsigned id, unsigned seconds);  // until then
    void UpdateRelation();
    void SetEffect(const _GUID& person);  // what the present has gained flies to the bar
    void AnimateCallBack();
    void tellBeforeClose() {
        if (isGiving_) EffectCallBack();
    }

    void showRelationBar();

private:
    using Person = CFamousPersonSubject::Person;

    Person person() const;  // met or not; null only when the server's data lack him
    bool isMet() const;
    bool isGuide(unsigned id) const;  // the one who can introduce him

    void showSource();
    void showVisit(bool running);
    void showLevels();
    void showGifts();
    void UpdateSkillLock();  // which gifts he has given
    void UpdateFamousBD();

    void btnGo(engine::Object* sender);
    void btnVisit(engine::Object* sender);
    void btnGiveGoods(engine::Object* sender);
    void ItemClick(int slot);
    void VisitTimeEnd();

    void EffectCallBack();
    void tellOfSkill(const SkillAttribute& skill);

    CFamousLayer* dialog_ = nullptr;
    const FamousAttribute* record_ = nullptr;
    engine::Node* headPanel_ = nullptr;
    CProgressTimer* bar_ = nullptr;
    TimeCountCtl* countdown_ = nullptr;
    CFamousAdvancedRelationLayer* presents_ = nullptr;  // from the first press of its button on
    bool givesPresents_ = false;
    bool isGiving_ = false;  // what his friendship has brought is yet to be told
    _GUID closest_;          // who has come closer last; his story may end over somebody else's page
    SkillDescCtl* skillPanel_ = nullptr;
    const SkillAttribute* learned_ = nullptr;  // the last of this person's skills
    Tovic::Delegate<void()> closed_;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
