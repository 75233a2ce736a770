// The loading overlay: its looks, and what it waits for.
#include "Classes/UI/Dialog/loading/LoadingLayer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/loading/frame_hold.h"
#include "Classes/att/screen_tables.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "engine/actions.h"
#include "engine/label.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kFadeSeconds = 0.3f;
constexpr const char* kBackgrounds[] = {"ui/entry/lake.png", "ui/loading/morning.png"};

bool areFilesLoaded(int& done, int& total) {
    const auto& cache = gameApp().cacheFileUtils;
    if (cache && cache->requestCount() > 0) return false;
    const auto progress = textures().getProgress();
    done = progress.loaded;
    total = progress.total;
    return progress.pending == 0;
}

}  // namespace

LoadingLayer* LoadingLayer::create(const char*, float, Node* scene) {
    if (!scene) scene = director().getRunningScene();
    if (!scene) return nullptr;
    auto* layer = UIXMLMgr::createLayerWithXmlByPath<LoadingLayer>(kLayout, scene);
    if (!layer) return nullptr;
    layer->setVisible(true);
    s_SetLoading(layer);
    return layer;
}

LoadingLayer* LoadingLayer::createAlways(const char* text, float seconds) {
    LoadingLayer* layer = create(text, seconds);
    if (!layer) return nullptr;
    layer->m_progressPoll = [](int&, int&) { return false; };
    layer->staysAlways_ = true;
    return layer;
}

void LoadingLayer::endAlways() {
    if (s_pLoading && s_pLoading->staysAlways_) s_SetLoading(nullptr);
}

void LoadingLayer::s_SetLoading(LoadingLayer* layer) {
    const Held<LoadingLayer> last = std::exchange(s_pLoading, layer).get();
    if (last && last != layer) last->removeFromParent();
    if (layer && layer->isOnStage()) holdSlowFrames();  // the last one has let go
}

bool LoadingLayer::initAfterCreate() {
    if (XmlParse tips; !LoadXmlFromFile(tips, "db/tips.xml", true, true)) return false;
    reportKeys(false);
    if (Node* spinner = find(kSpinnerTag))
        spinner->runAction(RepeatForever::create(RotateBy::create(3, 360)));
    showBackground();
    showText();
    gauge_ = {this, kBarTag, kMarkerTag};
    gauge_.startAt(0);
    if (repeats_) gauge_.show(100);
    m_progressPoll = areFilesLoaded;
    scheduleUpdate();
    return true;
}

// Each is larger than the screen: the other one is not even loaded. A layout may have its own there.
void LoadingLayer::showBackground() {
    if (!repeats_) m_nbgRand = nextBackground_;
    const bool second = m_nbgRand == 1;
    showPart(this, kFirstBackgroundTag, !second);
    showPart(this, kSecondBackgroundTag, second);
    Node* place = find(second ? kSecondBackgroundTag : kFirstBackgroundTag);
    const bool isEmpty = place && place->getContentSize() == Size() && place->getChildren()->empty();
    auto* picture = isEmpty ? Sprite::create(kBackgrounds[m_nbgRand]) : nullptr;
    if (picture) place->addChild(picture);
    if (!repeats_) chooseNextBackground();
}

void LoadingLayer::chooseNextBackground() {
    nextBackground_ = std::rand() % 2;
    readPictureAhead(Soon::loadingPage, kBackgrounds[nextBackground_]);
}

// The first text greets the player, and never comes again.
void LoadingLayer::showText() {
    const std::vector<LoadingText>& texts = screenTables().loadingTexts;
    auto* label = find<Texted>(kTextTag);
    if (!label || texts.empty()) return;
    if (!std::exchange(m_bFirst, true)) {
        m_nRand = 0;
    } else if (!repeats_) {
        m_nRand = std::max(1, std::rand() % int(texts.size()));
    }
    label->setString(__language_translate_utf8(texts[std::min(size_t(m_nRand), texts.size() - 1)].text));
}

void LoadingLayer::update(float) {
    const Held<LoadingLayer> alive = this;
    int done = 0, total = 100;
    if (!m_progressPoll(done, total)) {
        if (!repeats_) gauge_.show(done, total);
        return;
    }
    unscheduleUpdate();
    if (m_bFades) leaveVeil();
    Clean_s_LoadingLayer();  // first: a subscriber may make the next overlay
    m_finishEvent(done, total);
}

// It has the looks of the overlay, but holds up neither fingers nor those who wait for the overlay's end.
void LoadingLayer::leaveVeil() {
    Layer* veil = Layer::create();
    veil->setTouchFlags(0);
    const auto parts = getChildren();
    for (Node* part : *parts) {
        part->removeFromParent(false);
        veil->addChild(part, part->getZ());
    }
    getParent()->addChild(veil, getZ());
    veil->runAction(Sequence::create(FadeOut::create(kFadeSeconds), Remove::create()));
}

// On a scene that never comes, it never slows the game down.
void LoadingLayer::onEnter() {
    CommonLayer::onEnter();
    holdSlowFrames();
}

void LoadingLayer::onExit() {
    CommonLayer::onExit();
    releaseSlowFrames();
    m_bRand = true;
}

}  // namespace Tarnhold
