#include "Classes/UI/Dialog/loading/WaitingNote.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/common/login_progress.h"
#include "foundation/translate.h"

namespace Tarnhold {

void WaitingNote::attach(engine::Node& screen, engine::Node& place, const Doing& doing) {
    auto* note = UIXMLMgr::createNodeFromCommonCtlName<WaitingNote>("waiting_note");
    if (!note) return;
    note->doing_ = doing;
    note->place_ = &place;
    note->setVisible(false);
    screen.addChild(note);
    note->scheduleUpdate();
}

void WaitingNote::attachWhile(const std::function<bool()>& loads, engine::Node& screen, engine::Node& place) {
    attach(screen, place, [loads] { return loads() ? "正在加载中……" : nullptr; });
}

void WaitingNote::update(float dt) {
    constexpr float kPatience = 0.5f;
    const char* doing = doing_();
    waited_ = doing ? waited_ + dt : 0;
    if (waited_ < kPatience) doing = nullptr;
    const char* before = std::exchange(shown_, doing);
    if (before == doing) return;
    if (doing) say(translate(doing));
    setVisible(doing);
    place_->setVisible(!doing);
}

// In the middle of its place, and as wide as the text.
void WaitingNote::say(const char* text) {
    constexpr int kTextTag = 1;
    constexpr float kMargin = 16;
    setPartText(this, kTextTag, text);
    if (const Node* label = find(kTextTag))
        NodeUtil::resizeWithBackground(this,
                                       {label->getBoundingBox().right() + kMargin, getContentSize().height});
    const engine::Size size = place_->getContentSize();
    setPosition(getParent()->toNode(place_->toWorld({size.width / 2, size.height / 2})));
}

const char* doingOfLogin() {
    using enum LoginProgress::Step;
    switch (loginProgress().step()) {
        case none:
            return nullptr;
        case connecting:
            return "正在连接服务器……";
        case loggingIn:
            return "正在登录……";
        case makingHero:
            return "正在创建角色……";
        case loadingHero:
            return "正在读取角色……";
    }
    return nullptr;
}

}  // namespace Tarnhold
