// The pop-up that describes a pet beside the icon that was tapped.
#pragma once

#include "Classes/UI/Controller/AnchoredPopup.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class PetAttribute;
class QXPetUnit;

enum class PetDescFuncClassify { None = 0, Devour = 1, Cancel = 2 };

class PetDescCtl : public AnchoredPopup {
public:
    static constexpr const char* kLayout = "ui/config/ui_config_petdesc.xml";

    // Shows it.
    void setItem(const PetAttribute* record, const stl::shared_ptr<QXPetUnit>& pet, engine::Node* anchor,
                 const std::vector<PetDescFuncClassify>& buttons);
};

}  // namespace Tarnhold
