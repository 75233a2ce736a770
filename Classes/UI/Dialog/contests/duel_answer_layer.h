// Another player asks for a friendly duel. Whoever does not answer in time has let it pass.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CPKAnswerLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CPKAnswerLayer, CommonFullScreenFuncLayer);

    void onEnter() override;
    void renew() override;
    void update(float dt) override;
    void SetInfo(const XString& challenger, int stake);  // his time begins

private:
    template <int consent>
    void btnAnswer(engine::Object* sender);
    void btnLook(engine::Object* sender);

    void awaitAnswer();

    XString challenger_;
    int64_t end_ = 0;  // of his patience, by the engine's clock
    float secondsToRead_ = 0;
};

}  // namespace Tarnhold
