// What lies over the street: the hero's plate, his purse, and the round buttons.
#pragma once

#include "host/showcase/belongings.h"
#include "host/showcase/widgets.h"

namespace showcase {

class Hud : public Layer {
public:
    struct Function {
        const char* icon;
        const char* caption;
        MenuItem::Click click;
    };
    static Hud* create(Belongings& hero, const std::vector<Function>& functions) {
        return make<Hud>(hero, functions);
    }
    using Layer::init;
    bool init(Belongings& hero, const std::vector<Function>& functions);

    void update(float dt) override;

private:
    void fillPlate(Node* plate);
    void showBars();

    Belongings* hero_ = nullptr;
    Tovic::Subscription changes_;
    ProgressTimer *life_ = nullptr, *spirit_ = nullptr;
    TextLabel *coins_ = nullptr, *jade_ = nullptr;
    float shownCoins_ = 0;
};

}  // namespace showcase
