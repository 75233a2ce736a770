// The hero's last fights in the arena, in the server's words. It opens when they have arrived.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CommonPageScroll;
class QXAthleticsSubject;

class AthleticsHistoryUnit : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void Refresh(const QXAthleticsSubject& arena);

    bool opensOnAnswer = false;

private:
    CommonPageScroll* lines_ = nullptr;
    engine::Node* emptyHint_ = nullptr;
};

}  // namespace Tarnhold
