// The formations that famous persons stand in: what each gives the hero, and whom its next level needs.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CFamousFormationAttributeLayer;
class CFamousPersonSubject;
class CommonPageScroll;
class FamousFormationIconCtl;
class FormationAttribute;
class HeroParts;
struct FormationFamousInfo;

class CFamousFormationLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CFamousFormationLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/ui_famous_formation.xml";
    static constexpr int kNoEffect = -1;

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override { SynFormationLayer(kNoEffect); }
    void SetMaster(const stl::shared_ptr<HeroParts>& hero);
    // Draws all cards anew, and lights up that of the formation with this id.
    void SynFormationLayer(int id);

private:
    void btnAll(engine::Object*) { showFormations(true); }
    void btnGet(engine::Object*) { showFormations(false); }
    void btnAllAttributeValue(engine::Object*);
    void btnUpLev(engine::Object* sender);

    CFamousPersonSubject* persons() const;  // the master's; null without one
    void showFormations(bool all);
    FamousFormationIconCtl* cardAt(int index);  // made when it is missing
    void UpdateAttribute(FamousFormationIconCtl& card, const FormationAttribute& record);
    void showMember(engine::Node* row, const FormationFamousInfo& member);
    void SetEffect(unsigned id);

    CommonPageScroll* list_ = nullptr;
    stl::shared_ptr<HeroParts> master_;
    CFamousFormationAttributeLayer* summary_ = nullptr;
    bool showsAll_ = true;  // else those that he has obtained
};

}  // namespace Tarnhold
