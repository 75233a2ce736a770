// The list of the gallery's pages, and the program that shows it.
#include "host/gallery/gallery.h"

#include <map>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "engine/director.h"
#include "host/desktop.h"

using namespace Tarnhold;

namespace gallery {

namespace {

std::map<std::string, AnyPage::Builder>& pages() {
    static std::map<std::string, AnyPage::Builder> byName;
    return byName;
}

class Contents : public CommonLayer {
    LAYOUT_CALLBACKS(Contents, CommonLayer);

    // A button bears the name of its page.
    void openPage(Object* button) {
        const std::string name = dynamic_cast<CMenuTTFLabel&>(*button).getString().c_str();
        page_ = pages().at(name)(("gallery/" + name + ".xml").c_str(), getParent());
        setVisible(false);
        scheduleUpdate();
    }

    // The list comes back when the page has closed.
    void update(float) override {
        if (page_ && page_->isVisible() && page_->getParent()) return;
        if (page_) page_->removeFromParent();
        setVisible(true);
        unscheduleUpdate();
    }

    engine::Weak<CommonLayer> page_;
};

const CallbackTable<Contents> Contents::callbacks = {{"openPage", &Contents::openPage}};

}  // namespace

AnyPage::AnyPage(const char* name, Builder build) {
    pages()[name] = build;
}

bool Gallery::onLaunch() {
    if (!GameApp::onLaunch()) return false;
    auto* scene = engine::make<CommonScene>();
    engine::director().runScene(scene);
    return UIXMLMgr::createLayerWithXmlByPath<Contents>("gallery/contents.xml", scene);
}

}  // namespace gallery

int main(int count, char** words) {
    return runOnDesktop(count, words, []() -> std::unique_ptr<engine::Application> {
        return std::make_unique<gallery::Gallery>();
    });
}
