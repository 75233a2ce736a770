// Fingers, keys and typed text: raw events wait here for their place in the frame and then take one of two
// routes.
#pragma once

#include <deque>
#include <list>
#include <mutex>
#include <vector>

#include "engine/node.h"
#include "engine/pad_keys.h"
#include "engine/scheduler.h"
#include "foundation/xstring.h"

namespace engine {

// A finger. Positions are set in frame pixels, origin top left, and read in design points.
class Touch : public Object {
public:
    int getId() const { return id_; }
    void setId(int id) { id_ = id; }
    // The position so far becomes the previous one.
    void setFramePosition(float x, float y);
    Point getFramePosition() const { return position_; }
    Point getLocation() const;
    Point getPreviousLocation() const;

private:
    int id_ = 0;
    Point position_, previous_;
};

enum KeypadType { kKeypadBack = 1, kKeypadMenu = 2 };

// Sits in the director's slot and gets every finger and key instead of the engine's own delegates. The game
// derives from it and makes gestures. Ids are 0 and 1; positions are frame pixels, origin top left.
class qmNativeTouchDispatcher : public Object {
public:
    virtual void handleTouchesBegin(int count, int ids[], float xs[], float ys[]) = 0;
    virtual void handleTouchesMove(int count, int ids[], float xs[], float ys[]) = 0;
    virtual void handleTouchesEnd(int count, int ids[], float xs[], float ys[]) = 0;
    virtual void handleTouchesCancel(int count, int ids[], float xs[], float ys[]) = 0;  // count 0 = all
    virtual void handleKeypad(int type) = 0;
    virtual void hookEvents(Node*, uint32_t /*mask*/) {}
    virtual void unhookEvents(Node*) {}
};

// The other route, while the slot is empty. Claiming a finger in began() brings the rest of it.
class TouchDelegate {
public:
    virtual ~TouchDelegate() = default;
    virtual bool began(Touch* touch) = 0;
    virtual void moved(Touch*) {}
    virtual void ended(Touch*) {}
    virtual void cancelled(Touch*) {}
};

// One receiver of typed text at a time. A delegate that takes no text refuses to attach.
class TextInputDelegate {
public:
    virtual ~TextInputDelegate();
    virtual bool attach();
    virtual bool detach();
    bool isAttached() const;

    // Whole, as UTF-8, composed to the end.
    virtual void insertText(const XString&) {}
    virtual void deleteBackward() {}
    // The platform has closed its keyboard itself.
    void keyboardClosed();

protected:
    virtual bool takesText() const { return false; }
    virtual bool mayAttach() { return true; }
    // The platform closes its keyboard without asking: then the answer does not count.
    virtual bool mayDetach() { return true; }
};

class Input {
public:
    // From the window, a script or a test, on any thread: they wait for the next frame. Fingers are the
    // platform's own numbers, positions frame pixels with the origin top left.
    void fingerDown(int64_t finger, float x, float y);
    void fingerMove(int64_t finger, float x, float y);
    void fingerUp(int64_t finger, float x, float y);
    void fingersLost();
    void key(KeypadType type);
    void text(const XString& typed);
    void backspace();
    void enter();
    void pad(bool down, int keyCode);

    // The director's: delivers everything that waits, in order of arrival.
    void deliver();
    // Also the director's: no input step follows at the end of a run.
    void cancelFingers();
    void end();

    // When what is being delivered has happened: on a slow phone long before this frame.
    int64_t getEventTime() const { return eventTime_; }

    // The slot. What a finger that is down sends after a change reaches neither route.
    void setDispatcher(qmNativeTouchDispatcher* dispatcher);
    qmNativeTouchDispatcher* getDispatcher() const { return dispatcher_; }

    // Lower priority first; of equal ones the latest first. A swallowing claim hides the finger from later
    // delegates. A delegate that is a node gets nothing off stage and takes no new finger while it is hidden;
    // one that dies must not be told: it is removed with its object.
    template <class T>
    requires std::derived_from<T, Object> && std::derived_from<T, TouchDelegate>
    void addDelegate(T* delegate, int priority, bool swallow) {
        addDelegate(delegate, delegate, priority, swallow);
    }
    void removeDelegate(TouchDelegate* delegate);
    bool hasDelegate(const TouchDelegate* delegate) const;

    TextInputDelegate* getTextReceiver() const { return textReceiver_; }

private:
    friend class TextInputDelegate;
    using DispatcherCall = void (qmNativeTouchDispatcher::*)(int, int[], float[], float[]);
    using DelegateCall = void (TouchDelegate::*)(Touch*);

    struct Event {
        enum Kind { down, move, up, lost, key, typed, backspace, enter, padDown, padUp } kind;
        int64_t number = 0;  // the platform's finger, the kind of key, the key code
        Point position = {};
        XString text = {};
        int64_t time = clockMilliseconds();
    };
    struct Finger {
        int64_t number = 0;
        Held<Touch> touch;  // null: not down
    };
    struct Registration {
        Weak<Object> object;
        TouchDelegate* delegate;  // null once removed
        int priority;
        bool swallows;
        uint32_t claims = 0;  // a bit for each finger

        bool isListening() const;
    };

    void addDelegate(Object* object, TouchDelegate* delegate, int priority, bool swallow);
    void add(Event event);
    void take(const Event& event);
    void press(const Event& event);
    void follow(const Event& event);
    void loseFingers();
    void tellDispatcher(DispatcherCall call, Touch* touch);
    void offer(Touch* touch);
    void tellClaimers(DelegateCall call, Touch* touch);
    void takeKey(int type);
    void takeText(const Event& event);
    void tellOfPad();

    std::mutex waitingMutex_;
    std::deque<Event> waiting_;
    Finger fingers_[2];
    std::list<Registration> delegates_;
    Held<qmNativeTouchDispatcher> dispatcher_;
    std::vector<Held<qmNativeTouchDispatcher>> takenOut_;
    bool slotChanged_ = false;
    int64_t eventTime_ = 0;
    TextInputDelegate* textReceiver_ = nullptr;
    PadKeys padKeys_;
};

Input& input();

}  // namespace engine
