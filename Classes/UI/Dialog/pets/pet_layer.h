// The pets of the hero, or of a player whose details he looks at: their list, the chosen one, and the pages
// that show it or train them.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/pets/pet_list.h"

namespace Tarnhold {

class PetPage;
enum class PetEvent : int;

class CPetLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(CPetLayer, CommonFullScreenFuncLayer);

    enum Tab { kAttributeTab, kInternalDanTab, kStarTab, kFollowTab, kTabs };

    // Opens the HUD's dialog with the pets of that hero. The chosen one is named by its place in his list,
    // from 1; 0 is the best.
    static void open(const HeroPtr& master, int pet);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;
    void btnCloseCallback(engine::Object*) override;
    bool BeforeUnitBtnActive(unsigned index) override;

    void SetMaster(const HeroPtr& hero);
    void setSelectUnit(int slot);
    void setChoosedLayer(int tab);  // one that is not open yet leaves the present one as it is

    const HeroPtr& getMaster() const { return master_; }
    bool showsLeadHero() const;
    const PetPtr& getSelectedPet() const { return selected_; }  // may be empty
    PetPage* getPage(Tab tab) const { return pages_[tab]; }     // null until it has been shown

private:
    void tabPetAttributeCallback(engine::Object*) { setChoosedLayer(kAttributeTab); }
    void tabPetInternalDanCallback(engine::Object*) { setChoosedLayer(kInternalDanTab); }
    void tabPetUpStarCallback(engine::Object*) { setChoosedLayer(kStarTab); }
    void tabPetFollowCallback(engine::Object*) { setChoosedLayer(kFollowTab); }

    void showGuide();
    void updatePets(const PetPtr& chosen);
    bool updateChooseFrame(int position);
    void showSelectedPet();
    void OnPetChanged(const PetPtr& pet, PetEvent event);

    HeroPtr master_;
    PetPtr selected_;
    CTabControlButton* tabs_ = nullptr;
    PetList list_;
    std::array<PetPage*, kTabs> pages_{};
    Tovic::Subscriptions petEvents_;
};

// A page of the dialog. It fills the dialog's panel, so that its pop-ups find room in it, and is renewed when
// another pet is chosen.
class PetPage : public CommonFullScreenFuncLayer {
public:
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }  // without a sound

    void setDialog(CPetLayer* dialog) { dialog_ = dialog; }
    virtual void DisableBtns() {}  // the pets are another player's

protected:
    CPetLayer* dialog_ = nullptr;  // holds this page
};

}  // namespace Tarnhold
