// What the device says of itself: on a phone through its Java side. On a desktop these environment variables
// take its place:
//   QUARRYMOOR_BATTERY    2 charging, 3 on battery, 5 full (default)
//   QUARRYMOOR_NET        0 none, 1 Wi-Fi (default), 2 mobile
//   QUARRYMOOR_PACKAGE    the installed package file; by default there is none
//   QUARRYMOOR_STORAGE    the folder for downloaded packages; by default the writable folder
//   QUARRYMOOR_CLIPBOARD  a text that stands for the window system's clipboard
#include <SDL.h>
#include <sys/utsname.h>

#include <cstdlib>
#include <future>
#include <memory>
#include <thread>

#include "engine/files.h"
#include "engine/java.h"

namespace engine {

namespace {

// Global objects are made on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

int numberSetting(const char* name, int otherwise) {
    const char* value = getenv(name);
    return value ? atoi(value) : otherwise;
}

XString textSetting(const char* name, const XString& otherwise) {
    const char* value = getenv(name);
    return value ? XString(value) : otherwise;
}

XString readClipboard() {
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text.get();
}

}  // namespace

int getBatteryState() {
    return numberSetting("QUARRYMOOR_BATTERY", deviceNews().battery) << 8;
}

int getNetState() {
    return numberSetting("QUARRYMOOR_NET", deviceNews().network);
}

XString getDeviceDescript() {
    utsname system;
    if (uname(&system) != 0) return "Linux";
    return XString(system.sysname) + " " + system.release;
}

// The window system answers the main thread only. Others wait for the next frame, but not for long: the main
// thread may be waiting for them.
XString getClipboardText() {
    if (const char* text = getenv("QUARRYMOOR_CLIPBOARD")) return text;
    if (std::this_thread::get_id() == mainThread || !SDL_WasInit(SDL_INIT_VIDEO)) return readClipboard();
    auto reading = std::make_shared<std::packaged_task<XString()>>(readClipboard);
    std::future<XString> text = reading->get_future();
    postToMainThread([reading] { (*reading)(); });
    return text.wait_for(std::chrono::seconds(1)) == std::future_status::ready ? text.get() : XString();
}

XString getPackageFile() {
    return textSetting("QUARRYMOOR_PACKAGE", deviceNews().package);
}

XString getExternalFolder() {
    XString folder = textSetting("QUARRYMOOR_STORAGE", deviceNews().storage);
    return folder.IsEmpty() ? files().getWritableFolder() : folder;
}

void openWirelessSettings() {
    callJava("OpenWirelessSettings");
}

void installPackage(const XString& path) {
    callJava("InstallPackage", {path});
}

}  // namespace engine
