// A new player picks one of the professions and types a name. The server checks both.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/SceneRoleCreation/RoleCreationScene.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/interim/screens.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/unit/qx_herounit.h"
#include "engine/text_field.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

// Lets the player choose a profession and a name and sends both in one NetPacket_NewHero. RoleForm
// builds a figure and a button for each profession found, then the name field, and choose keeps
// the button looks, the description and profession_ in step. The create button reads the name and
// profession_ when it is clicked. The scene around the form leads back to the login screen by the
// panel's cross or when the game link reports anything but a connection.
constexpr int kProfessions = 3, kFirstProfessionTag = 3151, kNameTag = 3018, kCreateTag = 3021;
constexpr int kLongestName = 6;  // characters
constexpr Size kPanel{800, 536};

// Has the size of its panel, so its places count from the panel's bottom left corner. It is also
// the delegate of its own text field.
class RoleForm : public Node, public TextFieldDelegate {
public:
    bool init() override {
        setContentSize(kPanel);
        for (int profession = 1; profession <= kProfessions; ++profession) {
            // A profession without a record is left out and its place stays empty; choose copes
            // with the missing button.
            if (const HeroAttribute* record = QXHeroUnit::FindProfession(profession)) addProfession(*record);
        }
        description_ = addParagraph(this, "", {400, 148}, 744, {18, colour::dust});
        addNameField();
        addButton(this, "button_main", {652, 64}, {216, 56}, translate("创建角色"), {this, &RoleForm::create},
                  kCreateTag);
        // Comes last, since it writes to the description and the buttons made above.
        choose(2);
        return true;
    }

    bool onTextFieldInsertText(TextField* field, const XString& text) override {
        // Counts characters and not bytes. With 5 in the field, one more makes 6 and gives false,
        // while two more make 7 and give true.
        return field->countCharacters() + countLetters(text.view()) > kLongestName;
    }

    // The caret follows the text.
    void update(float) override {
        caret_->setVisible(name_->isAttached());
        // An empty field counts as 0 wide, so that the placeholder does not push the caret to its
        // end.
        const float width = name_->getString().IsEmpty() ? 0 : name_->getContentSize().width;
        caret_->setPosition({name_->getPosition().x + width, 16});
    }

private:
    void addProfession(const HeroAttribute& record) {
        // Professions 1, 2 and 3 stand at 148, 400 and 652.
        const float x = 400 + 252 * float(record.profession - 2);
        addPart(this, "bubble", {x - 108, 252, 216, 208});
        // Just the sprite becomes a child of the form; the shape itself lives as long as figures_
        // holds it.
        ActionShape& figure = *figures_.emplace_back(new ActionShape);
        figure.Location = {x, 280};
        figure.set_SpriteFile(record.action, true);
        figure.set_ActName(Act::Idle, true, true, 0);
        if (figure.get_Sprite()) addChild(figure.get_Sprite());
        // The click refers to the record without copying it, so the record must outlive the
        // button. The tags run from 3151 in the order of the professions, and choose finds the
        // buttons by them.
        addButton(this, "button_quiet", {x, 216}, {216, 52},
                  record.showName.IsEmpty() ? record.Name : record.showName,
                  onClick([this, &record] { choose(record.profession); }),
                  kFirstProfessionTag + record.profession - 1);
    }

    void addNameField() {
        name_ = TextField::create(translate("请输入角色名称"), {"font/default.ttf", 20});
        name_->setAnchorPoint({0, 0.5f});
        name_->setPosition({20, 28});
        name_->setPlaceholderColour(colour::dust);
        name_->setColor(colour::paper);
        name_->setDelegate(this);
        // The whole well takes the click, so an empty field can be hit as easily as a full one.
        MenuItem* well = MenuItem::create(onClick([this] { name_->attach(); }));
        well->setPosition({274, 64});
        well->setContentSize({468, 56});
        addPart(well, "well", {0, 0, 468, 56});
        well->addChild(name_);
        caret_ = engine::Layer::create(Rgba(colour::gold, 255));
        caret_->setContentSize({2, 24});
        well->addChild(caret_);
        // From here on update places the caret, which needs both name_ and caret_.
        scheduleUpdate();
        addChild(well, 0, kNameTag);
    }

    // Without a record the description is emptied, but the number is still kept for the request.
    void choose(int profession) {
        const HeroAttribute* record = QXHeroUnit::FindProfession(profession);
        profession_ = profession;
        description_->setString(record ? record->professionDescription : "");
        for (int i = 0; i < kProfessions; ++i) {
            auto* button = static_cast<Button*>(getChildByTag(kFirstProfessionTag + i));
            const bool chosen = i + 1 == profession;
            if (button)
                button->setLook(chosen ? "button_second" : "button_quiet",
                                chosen ? colour::paper : colour::dust);
        }
    }

    void create(Object*) {
        // Typing ends first, whether a box or the request follows. An empty name gets the box and
        // sends nothing.
        name_->detach();
        if (name_->getString().IsEmpty()) return void(MessageLayer::create(translate("请输入角色名称")));
        NetPacket_NewHero request;
        request.name = name_->getString();
        request.profession = uint8_t(profession_);
        gameApp().netSend(request);
    }

    int profession_ = 0;
    TextLabel* description_ = nullptr;
    std::vector<REF<ActionShape>> figures_;
    TextField* name_ = nullptr;
    Node* caret_ = nullptr;
};

}  // namespace

bool RoleCreationScene::init() {
    addScenery(this);
    engine::Layer* panel = addPanel(addEntryLayer(this), translate("新的旅程"), kPanel,
                                    onClick([] { gameApp().SwitchTo_LoginScene(false); }));
    panel->addChild(make<RoleForm>());
    return true;
}

void RoleCreationScene::onNetEvent(int link, int event) {
    // Events of other links are ignored, and so is a successful connection.
    if (link == kGameLink && event != kConnected) tellAndLeave(translate("与游戏服务器的连接已断开"));
}

}  // namespace Tarnhold
