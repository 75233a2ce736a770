// What the device tells, the way back to the main thread, and notifications by name.
#pragma once

#include <functional>
#include <vector>

#include "engine/object.h"
#include "foundation/xstring.h"

namespace engine {

// Any thread; run at the next frame's start, in order of posting. Posted after the end, it is dropped.
void postToMainThread(std::function<void()> call);
// The director's.
void runPostedCalls();
// Off drops those that wait, too.
void acceptPostedCalls(bool on);

// What the device says of itself. Any thread. On a desktop most answers are settings: device.cpp lists them.
int getBatteryState();  // bits from 8 up: 2 charging, 5 full, else on battery
int getNetState();      // 0 none, bit 0 Wi-Fi, other bits mobile
XString getDeviceDescript();
XString getClipboardText();
XString getPackageFile();     // the installed package, with the content that came with it
XString getExternalFolder();  // where a downloaded package is put
void openWirelessSettings();
void installPackage(const XString& path);

// Calls objects when something with a name happens. Observers may come and go during a post: who goes is not
// called any more, who comes waits for the next one. Main thread only.
class Notifications {
public:
    void add(const XString& name, Callback<> observer);
    void remove(const XString& name, const Object* target);
    void post(const XString& name);
    void end();

private:
    struct Observer {
        XString name;
        Callback<> call;
    };

    void finishWalk();

    std::vector<Observer> observers_;
    int walks_ = 0;  // loops over the list that are under way
};

Notifications& notifications();

}  // namespace engine
