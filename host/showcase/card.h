// Shows one thing of the hero's, and what can be done with it.
#pragma once

#include "engine/text_field.h"
#include "host/showcase/belongings.h"
#include "host/showcase/widgets.h"

namespace showcase {

Rgb colourOf(const Thing& thing);
XString iconOf(const Thing& thing);

class Card : public Node, public TextFieldDelegate {
public:
    static constexpr Size kSize{288, 444};

    static Card* create(Belongings& hero) { return make<Card>(hero); }
    using Node::init;
    bool init(Belongings& hero);

    size_t getThing() const { return thing_; }
    void show(size_t thing);
    // After something has changed.
    void refresh();

    void update(float dt) override;

private:
    void addField();
    void addButtons();
    void showTraits();
    void use(Object*);
    void sell(Object*);
    void beginNaming(Object*);

    bool onTextFieldInsertText(TextField* field, const XString& text) override;
    bool onTextFieldDetach(TextField* field) override;

    Belongings* hero_ = nullptr;
    size_t thing_ = 0;
    Sprite *icon_ = nullptr, *edge_ = nullptr;
    TextLabel *name_ = nullptr, *quality_ = nullptr, *note_ = nullptr, *price_ = nullptr;
    TextLabel *traitNames_[2] = {}, *traits_[2] = {};
    ProgressTimer* cooldown_ = nullptr;
    TextField* field_ = nullptr;
    Layer* caret_ = nullptr;
    Button *use_ = nullptr, *sell_ = nullptr;
};

}  // namespace showcase
