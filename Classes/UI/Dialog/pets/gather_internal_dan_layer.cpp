#include "Classes/UI/Dialog/pets/gather_internal_dan_layer.h"

#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

namespace {

constexpr int kPetNameTag = 1001, kElixirTag = 1004;

}  // namespace

const CallbackTable<GatherInternalDanLayer> GatherInternalDanLayer::callbacks = {
    {"btnSure", &GatherInternalDanLayer::btnSureCallback},
    {"btnLookAt", &GatherInternalDanLayer::btnLookAtCallback},
    {"btnBuy", &GatherInternalDanLayer::btnBuyCallback},
};

bool GatherInternalDanLayer::initAfterCreate() {
    answers_ = screens<PetScreens>().danGathered.subscribe([this](int itemId) {
        updateDatas();
        setUnitData(itemId);
    });
    return PetElixirPopup::initAfterCreate();
}

void GatherInternalDanLayer::setVisible(bool visible) {
    PetElixirPopup::setVisible(visible);
    unschedule(&GatherInternalDanLayer::RandomShowUnit);
    if (!visible) return;
    setUnitData(0);
    schedule(&GatherInternalDanLayer::RandomShowUnit, 1);
}

void GatherInternalDanLayer::updateDatas() {
    constexpr size_t kGathering = 1;
    if (!pet_) return;
    showPetName(*this, kPetNameTag, *pet_);
    const auto* cost = rowOrLast(petTables().petMaterials, kGathering);
    if (cost) showPetMaterial(*this, cost->material, cost->count);
}

void GatherInternalDanLayer::setUnitData(int itemId) {
    if (auto* cell = find<PetInternalDanUnitCtl>(kElixirTag)) {
        cell->SetUnit(itemId);
        cell->setOpenState(false);
        cell->setChoose(false);
        cell->setEnable(false);
    }
    showElixirTexts(*this, ItemRef(unsigned(itemId)).record);
}

// Each as often as any other, whatever its odds.
void GatherInternalDanLayer::RandomShowUnit(float) {
    const ItemSetAttribute* elixirs = elixirsOf(pet_);
    if (!elixirs || elixirs->items.empty()) return;
    const auto& drawn = elixirs->items[size_t(lrand48()) % elixirs->items.size()];
    if (const ItemAttribute* elixir = ItemRef(drawn.item).record) setUnitData(int(elixir->ID));
}

void GatherInternalDanLayer::btnSureCallback(engine::Object*) {
    constexpr unsigned kEffect = 24, kGathering = 3;
    if (!leadHero() || !pet_ || !leadHero()->pets->Pet_GatherInternalDan(petIndex(), true)) return;
    toast("聚丹成功！");
    unschedule(&GatherInternalDanLayer::RandomShowUnit);
    playPetEffect(find(kElixirTag), kEffect);
    gameApp().WriteOperateLog(Log_Pets, kGathering, 0);
}

void GatherInternalDanLayer::btnLookAtCallback(engine::Object*) {
    open(elixirs_, *this, *page_, pet_);
}

}  // namespace Tarnhold
