// The screens that ask the player to wait: the first one, the loading overlay and the download of a pack.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/SceneLoading/DownloadAssembleLayer.h"
#include "Classes/UI/Dialog/SceneLoading/DownloadScene.h"
#include "Classes/UI/Dialog/SceneLoading/LoadingLayer.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/qx_assemble.h"
#include "Classes/qx_cache_file_utils.h"
#include "engine/director.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

constexpr int kPanelTag = 70997, kTextTag = 100, kBarTag = 199;

Weak<LoadingLayer> currentLoading;

// A text over a bar.
void addProgress(Node* parent, const char* text, Point middle) {
    addParagraph(parent, text, middle + Point{0, 40}, 520, {18})->setTag(kTextTag);
    addPart(parent, "bar_well", {middle.x - 260, middle.y - 10, 520, 20});
    if (Node* bar = addBar(parent, "bar_spirit", {middle.x - 256, middle.y - 6, 512, 12}))
        bar->setTag(kBarTag);
}

void showProgress(Node* parent, int done, int total) {
    auto* bar = static_cast<ProgressTimer*>(parent->getChildByTag(kBarTag));
    if (bar && done > 0 && total > 0) bar->setPercentage(100.0f * float(done) / float(total));
}

bool areFilesLoaded(int& done, int& total) {
    const auto& cache = gameApp().cacheFileUtils;
    if (cache && cache->requestCount() > 0) return false;
    const auto progress = textures().getProgress();
    done = progress.loaded;
    total = progress.total;
    return progress.pending == 0;
}

}  // namespace

// ---- the first screen; it looks for no updates

bool CDownloadScene::init() {
    addScenery(this);
    addGameTitle(this);
    runAction(callAfter(1, {this, &CDownloadScene::finish}));
    return true;
}

void CDownloadScene::finish() {
    gameApp().languageThread.Join();
    gameApp().SwitchTo_LoginScene(true);
    gameApp().initializeGlobalAtt();
}

// ---- the loading overlay

LoadingLayer* LoadingLayer::create(const char*, float, Node* scene) {
    if (!scene) scene = director().getRunningScene();
    if (!scene) return nullptr;
    auto* layer = make<LoadingLayer>();
    s_SetLoading(layer);
    scene->addChild(layer, kLoadingZ);
    return layer;
}

LoadingLayer* LoadingLayer::createAlways(const char* text, float seconds) {
    LoadingLayer* layer = create(text, seconds);
    if (layer) layer->m_progressPoll = [](int&, int&) { return false; };
    return layer;
}

void LoadingLayer::s_SetLoading(LoadingLayer* layer) {
    Held<LoadingLayer> last = std::exchange(currentLoading, layer).get();
    if (last && last != layer) last->removeFromParent();
}

bool LoadingLayer::init() {
    setTouchFlags(kModal);
    addChild(engine::Layer::create(Rgba({33, 23, 34}, 255)));
    addGameTitle(this);
    addProgress(this, translate("正在加载……"), {640, 240});
    m_progressPoll = areFilesLoaded;
    scheduleUpdate();
    return true;
}

void LoadingLayer::update(float) {
    Held<LoadingLayer> alive = this;
    int done = 0, total = 100;
    if (!m_progressPoll(done, total)) return showProgress(this, done, total);
    s_SetLoading(nullptr);  // first: a subscriber may make the next overlay
    m_finishEvent(done, total);
}

// Few frames leave the processor to the loaders.
void LoadingLayer::onEnter() {
    CommonLayer::onEnter();
    gameApp().frameIntervalHeld = true;
    director().setFrameInterval(0.1);
}

void LoadingLayer::onExit() {
    CommonLayer::onExit();
    gameApp().frameIntervalHeld = false;
    gameApp().customAnimationInterval();
}

// ---- the download of a pack

DownloadAssembleLayer* DownloadAssembleLayer::create(Node* parent) {
    if (!parent) return nullptr;
    auto* layer = make<DownloadAssembleLayer>();
    parent->addChild(layer, kDialogZ);
    return layer;
}

bool DownloadAssembleLayer::init() {
    setTouchFlags(kModal);
    addMask(this);
    engine::Layer* panel =
        addPanel(this, translate("更 新"), {640, 220}, onClick([this] { backKeyPressed(); }));
    panel->setTag(kPanelTag);
    addProgress(panel, translate("正在加载……"), {320, 64});
    return true;
}

void DownloadAssembleLayer::onDownloadAssembleProgress(int cur, int total, const XString& text) {
    if (total == AssembleManager::kFailed) {
        MessageLayer* box = MessageLayer::create(text);
        if (!box) return close(text, false);
        box->setMessageCallback([self = Held(this), text](unsigned) { self->close(text, false); });
        return;
    }
    Node* panel = getChildByTag(kPanelTag);
    if (!text.IsEmpty()) static_cast<TextLabel*>(panel->getChildByTag(kTextTag))->setString(text);
    showProgress(panel, cur, total);
    if (total > 0 && cur == total) close(text, true);
}

void DownloadAssembleLayer::backKeyPressed() {
    MessageLayer* box =
        MessageLayer::create(translate("您现在就要取消下载更新包吗？\n取消下载后游戏将不能继续进行！"),
                             MessageLayer::kBothButtons);
    if (!box) return;
    box->setMessageCallback([](unsigned answer) {
        if (answer & MessageLayer::kButton1) gameApp().assembleManager->CancelDownloadAssemble(false);
    });
}

void DownloadAssembleLayer::close(const XString& text, bool ok) {
    const auto told = std::exchange(done, nullptr);
    removeFromParent();
    if (told) told(text, ok);
}

}  // namespace Tarnhold
