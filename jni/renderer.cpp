// The Java renderer owns the surface and its OpenGL context. Its thread is the game's main thread: it starts
// the game and asks for its frames. The player's fingers and keys may come from any thread.
#include "engine/renderer.h"

#include <SDL_main.h>

#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/java_calls.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/java.h"
#include "engine/text_field.h"
#include "foundation/chance.h"
#include "foundation/log.h"
#include "jni/java_vm.h"

using engine::director;
using engine::input;

namespace {

enum FrameResult : jint { kGameOver = -1, kSamePicture = 0, kNewPicture = 1 };
enum FingerAction : jint { kDown = 0, kUp = 1, kMove = 2 };  // any other: all fingers are lost

// Stays until the next one begins: the input thread may still be in it when it ends.
Tarnhold::GameApp* game = nullptr;
bool isRunning = false;
int fieldInDialog = 0;  // the handle of the one that has the focus

void endGame() {
    isRunning = false;
    director().end();
    engine::view().close();
}

// The player may open the activity again in the same process.
void forgetLastGame() {
    if (!game) return;
    delete std::exchange(game, nullptr);
    Tarnhold::theAtt.unload();        // an update may bring other tables
    engine::acceptPostedCalls(true);  // Java answers before the launch
}

// The player types in a dialog of Java's, which opens when a field gets the focus.
void followTextField() {
    auto* field = dynamic_cast<engine::TextField*>(input().getTextReceiver());
    int handle = field ? field->getHandle() : 0;
    if (std::exchange(fieldInDialog, handle) == handle || !field) return;
    Tarnhold::ShowInput(field, field->getString());
}

}  // namespace

extern "C" {

#define NATIVE(result, name) JNIEXPORT result Java_com_plumbridge_quarrymoor_QuarrymoorRenderer_##name

// Before the first Init: the unpacked assets, a folder for what the game writes, the installed package, and a
// folder from which a downloaded one can be installed.
NATIVE(void, SetFolders)
(JNIEnv* java, jclass, jstring content, jstring home, jstring package, jstring storage) {
    engine::files().setAssetsFolder(jstringToXString(java, content));
    engine::files().setWritableFolder(jstringToXString(java, home));
    engine::deviceNews().package = jstringToXString(java, package);
    engine::deviceNews().storage = jstringToXString(java, storage);
}

// Before the first Init, and whenever one of them changes.
NATIVE(void, SetDeviceState)(JNIEnv*, jclass, jint battery, jint network) {
    engine::deviceNews().battery = battery;
    engine::deviceNews().network = network;
}

// For every new context and every new size of the surface. A later context knows nothing of the pictures in
// the one that was lost. After the game's end it begins anew.
NATIVE(void, Init)(JNIEnv*, jclass, jint width, jint height) {
    const engine::Size surface{float(width), float(height)};
    const bool hasRoom = width > 0 && height > 0;
    if (isRunning) {
        if (hasRoom && surface != engine::view().getFrameSize()) engine::view().resize(surface);
        engine::reloadGraphics();
        engine::runPostedCalls();  // the player may have left the game while no frames were asked for
        if (!director().isEndRequested()) return;
        endGame();
    }
    if (!hasRoom) return logLine("Init(%d, %d): no surface to draw on", width, height);
    forgetLastGame();
    beginChanceAnew();
    SDL_SetMainReady();  // or there is no sound: the main function is Java's
    engine::view().open(width, height, engine::View::Mode::given);
    engine::audio().open(true);
    game = new Tarnhold::GameApp;
    Tarnhold::GetRealAuth();
    isRunning = game->launch();
    if (!isRunning) endGame();
}

// Waits until the next frame is due and plays it.
NATIVE(jint, Render)(JNIEnv*, jclass) {
    if (!isRunning) return kGameOver;
    director().waitForNextFrame();
    bool drew = director().playFrame();
    followTextField();
    if (!director().isEndRequested()) return drew ? kNewPicture : kSamePicture;
    endGame();
    return kGameOver;
}

// No frames are asked for between these two.
NATIVE(void, Pause)(JNIEnv*, jclass) {
    if (!isRunning) return;
    input().fingersLost();
    game->onEnterBackground();
}

NATIVE(void, Resume)(JNIEnv*, jclass) {
    if (!isRunning) return;
    director().forgetTime();
    game->onEnterForeground();
}

// In pixels from the top left.
NATIVE(void, Finger)(JNIEnv*, jclass, jint action, jint finger, jfloat x, jfloat y) {
    switch (action) {
        case kDown:
            return input().fingerDown(finger, x, y);
        case kUp:
            return input().fingerUp(finger, x, y);
        case kMove:
            return input().fingerMove(finger, x, y);
        default:
            return input().fingersLost();
    }
}

// 1 back, 2 menu.
NATIVE(void, Key)(JNIEnv*, jclass, jint type) {
    if (type == engine::kKeypadBack || type == engine::kKeypadMenu) input().key(engine::KeypadType(type));
}

NATIVE(void, InsertText)(JNIEnv* java, jclass, jstring text) {
    input().text(jstringToXString(java, text));
}

NATIVE(void, DeleteBackward)(JNIEnv*, jclass) {
    input().backspace();
}

#undef NATIVE

}  // extern "C"
