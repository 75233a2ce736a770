// What the device tells, the way back to the main thread, and notifications by name.
#pragma once

#include <functional>

#include "engine/object.h"
#include "foundation/xstring.h"

namespace engine {

// Any thread; run at the next frame's start, in order of posting. Posted after the end, it is dropped.
void postToMainThread(std::function<void()> call);
// The director's.
void runPostedCalls();
void dropPostedCalls();

// Answers come from the settings file or environment variables QUARRYMOOR_BATTERY, QUARRYMOOR_NET and so on.
int getBatteryState();  // bits from 8 up: 2 charging, 5 full, else on battery
int getNetState();      // 0 none, bit 0 Wi-Fi, other bits mobile
XString getDeviceDescript();
XString getClipboardText();
XString getPackageFile();
XString getExternalFolder();
void openWirelessSettings();
void installPackage(const XString& path);

// Observers may come and go during a post.
class Notifications {
public:
    void add(const XString& name, Callback<> observer);
    void remove(const XString& name, const Object* target);
    void post(const XString& name);
    void end();
};

Notifications& notifications();

}  // namespace engine
