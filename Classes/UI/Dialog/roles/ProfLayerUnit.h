// One profession on the carousel of the role creation: a picture in three parts that fly in and then float.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ProfLayerUnit : public CommonLayer {
public:
    static ProfLayerUnit* create(int profession) { return engine::make<ProfLayerUnit>(profession); }
    using CommonLayer::init;
    bool init(int profession);

    const XString& getProfDesc() const { return description_; }
    const XString& getActFile() const { return actFile_; }

    // Takes the picture from where the layout has put it. All that follows needs it.
    void setRoleSprite(engine::Node* picture);
    void Enter();
    void Exit(bool towardsNext);
    void playFloat();
    void stopFloat();

private:
    enum { kGrowing, kRising, kFalling, kParts };  // their tags count from 1
    struct Part {
        engine::Node* node = nullptr;
        engine::Point place;
    };

    XString description_, actFile_;
    engine::Node* picture_ = nullptr;
    std::array<Part, kParts> parts_;
};

}  // namespace Tarnhold
