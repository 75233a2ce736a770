// The pop-ups of the elixirs' page: what a slot takes to open, the elixirs in the bag for one that is open,
// and those that a pet can gather.
#pragma once

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

class CommonPageScroll;
class ItemAttribute;
class PetInternalDanUnitCtl;
class PetInternalDanLayer;

// The name and the effect of an elixir; hidden for anything else.
void showElixirTexts(const engine::Node& dialog, const ItemAttribute* elixir);

class PetElixirPopup : public CommonFullScreenFuncLayer {
public:
    // Opens it for a slot of that pet, whichever is chosen on the page later. It is built when it is first
    // needed.
    template <class Popup>
    static void open(Popup*& popup, engine::Node& parent, PetInternalDanLayer& page, const PetPtr& pet,
                     unsigned slot = 0) {
        if (!popup) popup = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, &parent);
        if (!popup) return;
        popup->page_ = &page;
        popup->pet_ = pet;
        popup->slot_ = slot;
        popup->setVisible(true);
    }

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    virtual void updateDatas() = 0;  // also when the bag changes while it is open

protected:
    unsigned petIndex() const;  // with the hero
    void btnCancelCallback(engine::Object*) { setVisible(false); }
    void btnBuyCallback(engine::Object*);

    PetInternalDanLayer* page_ = nullptr;  // holds this
    PetPtr pet_;
    unsigned slot_ = 0;
};

class OpenPetAcupointLayer : public PetElixirPopup {
public:
    LAYOUT_CALLBACKS(OpenPetAcupointLayer, PetElixirPopup);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_open_acupoint.xml";

    void updateDatas() override;

private:
    void btnSureCallback(engine::Object*);
};

// A list of elixirs, of which a tapped one is described.
class PetElixirList : public PetElixirPopup {
protected:
    void addCell(int position, const ItemAttribute* elixir, unsigned count);
    virtual void OnUnitCtlClicked(engine::Node* cell);

    CommonPageScroll* list_ = nullptr;
};

class InternalDanInlayLayer : public PetElixirList {
public:
    LAYOUT_CALLBACKS(InternalDanInlayLayer, PetElixirList);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_inlay_internal_dan.xml";

    bool initAfterCreate() override;
    void updateDatas() override;

private:
    void btnInlayCallback(engine::Object*);
    void btnGatherDanCallback(engine::Object*);
    void OnUnitCtlClicked(engine::Node* cell) override;

    PetInternalDanUnitCtl* chosen_ = nullptr;  // in the list
};

class InternalDanListLayer : public PetElixirList {
public:
    LAYOUT_CALLBACKS(InternalDanListLayer, PetElixirList);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_internal_dan_list.xml";

    bool initAfterCreate() override;
    void updateDatas() override;
};

}  // namespace Tarnhold
