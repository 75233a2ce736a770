// A pet's figures, and the buttons that feed it to another pet.
#include "Classes/UI/Controller/game/descriptions/PetDescCtl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/icons/quality_colours.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_quality.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {
namespace {

// Fills a pet's panel with its name, its quality and eight figures, and passes a press on to the
// pet's icon. setItem leads the way: it keeps the anchor, sets the buttons, writes the lines and
// only then opens the panel beside the anchor. A press comes back as an index into functions_, and
// kindOf turns the function into the name that the icon is called with.
constexpr int kNameTag = 1, kQualityTag = 2, kFirstFigureTag = 3, kLastFigureTag = 10;

}  // namespace

bool PetDescCtl::initAfterCreate() {
    return findControls(kLastFigureTag);
}

bool PetDescCtl::setItem(const PetAttribute* record, const stl::shared_ptr<QXPetUnit>& pet,
                         engine::Node* anchor, const std::vector<PetDescFuncClassify>& buttons) {
    // Tested before anything is changed, so a refused call leaves the panel with its former
    // content.
    if (!record || !pet || !anchor || !getParent()) return false;
    anchor_ = anchor;
    setBtnFunc(buttons);
    updateContent(*record, *pet);
    openBeside(anchor);
    return true;
}

void PetDescCtl::updateContent(const PetAttribute& record, const QXPetUnit& pet) {
    setLine(kNameTag, record.Name);
    setLine(kQualityTag, XString(translate("品质:")) + " " + petQualityName(int(pet.quality)));
    line(kQualityTag)->setColor(qualityColour(int(pet.quality)));
    // Aptitudes are stored a hundredfold and shown as whole numbers. The total is divided after
    // adding: 150, 150 and 150 give 4, though each single line shows 1.
    const std::pair<const char*, unsigned> figures[] = {
        {"资质:", (pet.strength + pet.physique + pet.intelligence) / 100},
        {"等级:", pet.level},
        {"力量:", pet.get_Strenth()},
        {"体质:", pet.get_Muscle()},
        {"智慧:", pet.get_Intelligence()},
        {"力量资质:", pet.strength / 100},
        {"体质资质:", pet.physique / 100},
        {"智慧资质:", pet.intelligence / 100},
    };
    // The tag counts up with the table, so the order of the rows decides which line they fill: the
    // first goes to tag 3, the eighth to tag 10. Another row needs a higher kLastFigureTag.
    for (int tag = kFirstFigureTag; const auto& [title, number] : figures)
        setLine(tag++, figureText(title, number));
    stackLines();
}

// ---- Buttons

DescPanel::ButtonKind PetDescCtl::kindOf(PetDescFuncClassify function) {
    if (function == PetDescFuncClassify::Devour) return {"吞噬", "itemcallback_Pet_GobbleUp"};
    if (function == PetDescFuncClassify::Cancel) return {"取消", "itemcallback_Pet_GobbleUp_Cancel"};
    return {"无"};
}

void PetDescCtl::setBtnFunc(const std::vector<PetDescFuncClassify>& buttons) {
    functions_ = buttons;
    std::vector<const char*> captions;
    for (const PetDescFuncClassify function : buttons)
        captions.push_back(kindOf(function).caption);
    setCaptions(captions);
}

void PetDescCtl::onButton(size_t index) {
    const char* callback = kindOf(functions_[index]).callback;
    // A function without a callback, such as None, does nothing and leaves the panel open.
    if (!callback) return;
    // If the icon has gone meanwhile, nothing is called and the panel just closes.
    if (auto* icon = dynamic_cast<PetIconCtl*>(anchor_.get())) icon->CallBackDescLayer(callback);
    close();
}

}  // namespace Tarnhold
