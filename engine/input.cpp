// Brings fingers and keys to the dispatcher in the slot or, while that is empty, to the engine's own
// delegates.
#include "engine/input.h"

#include "engine/application.h"
#include "engine/director.h"
#include "engine/view.h"

namespace engine {

// Collects raw events in a queue and hands them out in deliver(), in the order they came. Fingers
// go either to the dispatcher in the slot or to the registered delegates, where claims made at the
// start of a touch decide who hears the rest. A change of the slot stops delivery, and the next
// step first cancels the fingers that are down. Handlers may change the slot, the registrations or
// the queue during a call, so objects are held and state is updated before they are called. The
// instance is made at first use and never destroyed.
Input& input() {
    static Input& instance = *new Input;
    return instance;
}

// ---- a finger

void Touch::setFramePosition(float x, float y) {
    previous_ = position_;
    position_ = {x, y};
}

Point Touch::getLocation() const {
    return view().toDesign(position_);
}

Point Touch::getPreviousLocation() const {
    return view().toDesign(previous_);
}

// ---- raw events

void Input::add(Event event) {
    std::lock_guard lock(waitingMutex_);
    waiting_.push_back(std::move(event));
}

void Input::fingerDown(int64_t finger, float x, float y) {
    add({Event::down, finger, {x, y}});
}

// A mouse reports far more often than the game draws: only the last place in a frame counts.
void Input::fingerMove(int64_t finger, float x, float y) {
    // One lock covers both looking at the last event and changing it.
    std::lock_guard lock(waitingMutex_);
    // Merges only with the newest event, so the order between fingers stays: moves of A, B and A
    // remain three events, A and A become one.
    bool follows =
        !waiting_.empty() && waiting_.back().kind == Event::move && waiting_.back().number == finger;
    if (follows) {
        waiting_.back().position = {x, y};
    } else {
        waiting_.push_back({Event::move, finger, {x, y}});
    }
}

void Input::fingerUp(int64_t finger, float x, float y) {
    add({Event::up, finger, {x, y}});
}

void Input::fingersLost() {
    add({Event::lost});
}

void Input::key(KeypadType type) {
    add({Event::key, type});
}

void Input::text(const XString& typed) {
    add({.kind = Event::typed, .text = typed});
}

void Input::backspace() {
    add({Event::backspace});
}

void Input::enter() {
    add({Event::enter});
}

void Input::pad(bool down, int keyCode) {
    add({down ? Event::padDown : Event::padUp, keyCode});
}

// ---- delivery

// A change of the slot ends the step: what is left waits behind the cancelling of the fingers that are down.
void Input::deliver() {
    if (slotChanged_) cancelFingers();
    // The place where registrations really leave the list, as no loop over it is running yet.
    delegates_.remove_if([](const Registration& one) { return !one.delegate || !one.object; });
    std::unique_lock lock(waitingMutex_);
    // Counted once, so events that handlers add wait for the next step instead of prolonging this
    // one.
    for (size_t left = waiting_.size(); left > 0 && !slotChanged_; --left) {
        Event event = std::move(waiting_.front());
        waiting_.pop_front();
        // A handler may add events itself, which would block for ever on a lock still held here.
        lock.unlock();
        take(event);
        lock.lock();
    }
    lock.unlock();
    tellOfPad();
}

void Input::take(const Event& event) {
    eventTime_ = event.time;
    switch (event.kind) {
        case Event::down:
            return press(event);
        case Event::move:
        case Event::up:
            return follow(event);
        case Event::lost:
            return loseFingers();
        case Event::key:
            // An open text input gets the back key first; only without one does it reach the
            // dispatcher or a layer.
            if (event.number == kKeypadBack && textReceiver_) return takeText(event);
            return takeKey(int(event.number));
        case Event::padDown:
        case Event::padUp:
            return padKeys_.change(int(event.number), event.kind == Event::padDown);
        default:
            return takeText(event);
    }
}

// The lowest free id; a third finger is not reported.
void Input::press(const Event& event) {
    Finger* free = nullptr;
    for (Finger& finger : fingers_) {
        // A finger that is already down isn't begun a second time.
        if (finger.touch && finger.number == event.number) return;
        if (!finger.touch && !free) free = &finger;
    }
    if (!free) return;

    Held<Touch> touch = makeHeld<Touch>();
    *free = {event.number, touch};
    // The id is the place in fingers_, not the system's number: fingers 7 and 9 get 0 and 1, and
    // once 7 is up the next one gets 0.
    touch->setId(int(free - fingers_));
    touch->setFramePosition(event.position.x, event.position.y);
    // The second call makes the previous position equal to the first, so a new touch starts
    // without a jump.
    touch->setFramePosition(event.position.x, event.position.y);
    if (dispatcher_) {
        tellDispatcher(&qmNativeTouchDispatcher::handleTouchesBegin, touch);
    } else {
        offer(touch);
    }
}

void Input::follow(const Event& event) {
    for (Finger& finger : fingers_) {
        if (!finger.touch || finger.number != event.number) continue;
        bool up = event.kind == Event::up;
        Held<Touch> touch = finger.touch;
        touch->setFramePosition(event.position.x, event.position.y);
        // Freed before the handlers run: if one changes the slot and that cancels at once, this
        // finger isn't ended twice. The local reference keeps the touch alive.
        if (up) finger.touch = nullptr;
        if (dispatcher_) {
            tellDispatcher(
                up ? &qmNativeTouchDispatcher::handleTouchesEnd : &qmNativeTouchDispatcher::handleTouchesMove,
                touch);
        } else {
            tellClaimers(up ? &TouchDelegate::ended : &TouchDelegate::moved, touch);
        }
        return;
    }
}

void Input::loseFingers() {
    for (Finger& finger : fingers_) {
        if (slotChanged_) return;  // the next step cancels what is left
        Held<Touch> touch = std::exchange(finger.touch, nullptr);
        if (!touch) continue;
        if (dispatcher_) {
            tellDispatcher(&qmNativeTouchDispatcher::handleTouchesCancel, touch);
        } else {
            tellClaimers(&TouchDelegate::cancelled, touch);
        }
    }
}

// ---- the dispatcher's route

void Input::setDispatcher(qmNativeTouchDispatcher* dispatcher) {
    if (dispatcher == dispatcher_) return;
    // Kept until cancelFingers has told it to let go of its fingers.
    if (dispatcher_) takenOut_.push_back(dispatcher_);
    dispatcher_ = dispatcher;
    slotChanged_ = true;
    if (director().isEndRequested()) cancelFingers();  // no input step follows
}

// Fingers that were down when the slot changed end here for both routes: the fight's joystick would go on
// running, and a dispatcher that was taken out would go on making clicks.
void Input::cancelFingers() {
    // Cleared first, so that a change made by a handler during the cancelling is noticed in the
    // next step.
    slotChanged_ = false;
    for (Finger& finger : fingers_) {
        if (Held<Touch> touch = std::exchange(finger.touch, nullptr)) {
            // Reaches only delegates with a claim; a finger that began at a dispatcher has none.
            tellClaimers(&TouchDelegate::cancelled, touch);
        }
    }
    // The list is taken away before the loop, so a handler that changes the slot adds to a new
    // one.
    for (const auto& dispatcher : std::exchange(takenOut_, {})) {
        dispatcher->handleTouchesCancel(0, nullptr, nullptr, nullptr);
    }
}

void Input::tellDispatcher(DispatcherCall call, Touch* touch) {
    // Held because the dispatcher may take itself out of the slot during the call.
    Held<qmNativeTouchDispatcher> dispatcher = dispatcher_;
    int id = touch->getId();
    // The dispatcher gets frame positions, not the design coordinates of getLocation(). The
    // pointers are good only for the call.
    auto [x, y] = touch->getFramePosition();
    (dispatcher.get()->*call)(1, &id, &x, &y);
}

// ---- the delegates' route

bool Input::Registration::isListening() const {
    if (!delegate || !object) return false;
    Node* node = object->asNode();
    return !node || node->isOnStage();
}

namespace {

// One invisible ancestor is enough. Null, for an object that is no node, counts as not hidden.
bool isHidden(const Node* node) {
    while (node && node->isVisible())
        node = node->getParent();
    return node != nullptr;
}

}  // namespace

void Input::addDelegate(Object* object, TouchDelegate* delegate, int priority, bool swallow) {
    // An object that registers again starts anew: the old entry is emptied and its claims don't
    // carry over.
    removeDelegate(delegate);
    // Lower numbers come first, and among equals the newest: a new 0 among -1, 0, 0 goes right
    // behind the -1.
    auto behind = std::find_if(delegates_.begin(), delegates_.end(),
                               [=](const Registration& other) { return other.priority >= priority; });
    delegates_.insert(behind, {object, delegate, priority, swallow});
}

void Input::removeDelegate(TouchDelegate* delegate) {
    for (Registration& one : delegates_) {
        if (one.delegate == delegate) one.delegate = nullptr;  // a loop may stand on it
    }
}

bool Input::hasDelegate(const TouchDelegate* delegate) const {
    return std::any_of(delegates_.begin(), delegates_.end(), [=](const Registration& one) {
        return one.delegate && one.delegate == delegate && one.object;
    });
}

void Input::offer(Touch* touch) {
    for (Registration& one : delegates_) {
        if (slotChanged_) return;
        // Visibility counts only here; who hides after claiming a finger still hears of it until
        // it ends.
        if (!one.isListening() || isHidden(one.object->asNode())) continue;
        Held<Object> held = one.object.get();
        if (!one.delegate->began(touch)) continue;
        // One bit for each touch id. A delegate that doesn't swallow lets those behind it claim
        // the same finger too.
        one.claims |= 1u << touch->getId();
        if (one.swallows) return;
    }
}

void Input::tellClaimers(DelegateCall call, Touch* touch) {
    uint32_t finger = 1u << touch->getId();
    for (Registration& one : delegates_) {
        if (!(one.claims & finger)) continue;
        // The rest hear a cancel instead of a move, and as this comes before the next line, they
        // lose their claim as well.
        if (slotChanged_) call = &TouchDelegate::cancelled;  // by one that was told before
        // Dropped even when the delegate is off the stage; else the bit would catch the next
        // finger with the same id.
        if (call != &TouchDelegate::moved) one.claims &= ~finger;
        if (!one.isListening()) continue;
        Held<Object> held = one.object.get();
        (one.delegate->*call)(touch);
    }
}

// ---- keys and typed text

namespace {

// Searches from front to back: with children at z -1, 0 and 2 the order is 2, 0, the node itself,
// -1. An invisible node hides all below it.
Layer* findKeyLayer(Node* node) {
    if (!node->isVisible()) return nullptr;
    // The split at z 0 below works only on sorted children.
    node->sortChildren();
    auto children = node->getChildren();
    auto next = children->rbegin();
    for (; next != children->rend() && (*next)->getZ() >= 0; ++next) {
        if (Layer* found = findKeyLayer(*next)) return found;
    }
    auto layer = dynamic_cast<Layer*>(node);
    if (layer && layer->reportsKeys()) return layer;
    for (; next != children->rend(); ++next) {
        if (Layer* found = findKeyLayer(*next)) return found;
    }
    return nullptr;
}

}  // namespace

void Input::takeKey(int type) {
    if (Held<qmNativeTouchDispatcher> dispatcher = dispatcher_) return dispatcher->handleKeypad(type);
    Node* scene = director().getRunningScene();
    Held<Layer> layer = scene ? findKeyLayer(scene) : nullptr;
    if (!layer) return;
    if (type == kKeypadBack) {
        layer->backKeyPressed();
    } else {
        layer->menuKeyPressed();
    }
}

void Input::takeText(const Event& event) {
    // A copy, since the receiver may clear textReceiver_ while it handles the event.
    TextInputDelegate* receiver = textReceiver_;
    if (!receiver) return;
    Held<Object> held = dynamic_cast<Object*>(receiver);
    switch (event.kind) {
        case Event::typed:
            return receiver->insertText(event.text);
        case Event::backspace:
            return receiver->deleteBackward();
        case Event::enter:
            receiver->detach();
            return;
        default:  // the back key
            return receiver->keyboardClosed();
    }
}

void Input::tellOfPad() {
    Application* application = Application::get();
    if (!application) return;
    // Comes after the events of the step, which only note pad keys in padKeys_. Without an
    // application the notes stay there.
    padKeys_.report([=](int state, int keyCode) { application->OnStickKeyChange(state, keyCode); });
}

// ---- the end of a run

void Input::end() {
    // Must come before the delegates are cleared: it may cancel fingers at once, and those with a
    // claim are to hear of it.
    setDispatcher(nullptr);
    delegates_.clear();
    textReceiver_ = nullptr;
    padKeys_.forgetAll();
    // Locked only now, because handlers called above may add events; these are dropped too.
    std::lock_guard lock(waitingMutex_);
    waiting_.clear();
}

}  // namespace engine
