// The pop-up that describes a pet beside the icon that was tapped.
#pragma once

#include "Classes/UI/Controller/game/descriptions/DescPanel.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class PetAttribute;
class QXPetUnit;

enum class PetDescFuncClassify { None = 0, Devour = 1, Cancel = 2 };

class PetDescCtl : public DescPanel {
public:
    static constexpr const char* kLayout = "ui/config/ui_config_petdesc.xml";

    bool initAfterCreate() override;
    // Shows it. False without a record, a pet, an anchor or a parent.
    bool setItem(const PetAttribute* record, const stl::shared_ptr<QXPetUnit>& pet, engine::Node* anchor,
                 const std::vector<PetDescFuncClassify>& buttons);

private:
    static ButtonKind kindOf(PetDescFuncClassify function);
    void setBtnFunc(const std::vector<PetDescFuncClassify>& buttons);
    void updateContent(const PetAttribute& record, const QXPetUnit& pet);
    void onButton(size_t index) override;

    engine::Weak<engine::Node> anchor_;
    std::vector<PetDescFuncClassify> functions_;
};

}  // namespace Tarnhold
