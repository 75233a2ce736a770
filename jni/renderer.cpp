// The Java renderer owns the surface and its OpenGL context. Its thread is the game's main thread: it starts
// the game and asks for its frames. The player's fingers and keys may come from any thread.
#include "engine/renderer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "jni/java_vm.h"

using engine::director;
using engine::input;

namespace {

enum FrameResult : jint { kGameOver = -1, kSamePicture = 0, kNewPicture = 1 };
enum FingerAction : jint { kDown = 0, kUp = 1, kMove = 2 };  // any other: all fingers are lost

// Stays to the end of the process: the input thread may call it at any time.
Tarnhold::GameApp* game = nullptr;
bool isRunning = false;

void endGame() {
    isRunning = false;
    director().end();
}

}  // namespace

extern "C" {

#define NATIVE(result, name) JNIEXPORT result Java_com_plumbridge_quarrymoor_QuarrymoorRenderer_##name

// Before the first Init.
NATIVE(void, SetFolders)(JNIEnv* java, jclass, jstring content, jstring home) {
    engine::files().setAssetsFolder(jstringToXString(java, content));
    engine::files().setWritableFolder(jstringToXString(java, home));
}

// For every new context. A later one knows nothing of the pictures in the one that was lost.
NATIVE(void, Init)(JNIEnv*, jclass, jint width, jint height) {
    if (isRunning) return engine::reloadGraphics();
    if (game) return;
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
