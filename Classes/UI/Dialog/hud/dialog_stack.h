// The dialogs over a screen: those that have been built, which are seen, and in which order.
#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

struct DialogKind;

class DialogStack : public CommonLayer {
    // ---- the stack: dialog_stack.cpp
public:
    // A mask has a bit for each area of the screen below that may stay beside the dialog; a full-screen
    // dialog hides those below it. A replace empties the stack first. Null, and a node that is stacked
    // already, are ignored.
    static constexpr unsigned kNoArea = 0, kCenterMask = 0xFFFFFFAF;
    void pushUI(engine::Node* node, unsigned mask, bool fullscreen);
    void replaceUI(engine::Node* node, unsigned mask, bool fullscreen);
    // The same for a dialog of the table that may lie further down, below the one that leads to it.
    void bringUp(CommonLayer* dialog, unsigned mask, bool fullscreen);
    void pushCenterUI(engine::Node* node, unsigned mask = kCenterMask) { pushUI(node, mask, false); }
    void pushFullscreenUI(engine::Node* node, unsigned mask) { pushUI(node, mask, true); }
    void replaceCenterUI(engine::Node* node, unsigned mask = kCenterMask) { replaceUI(node, mask, false); }
    void replaceFullscreenUI(engine::Node* node, unsigned mask) { replaceUI(node, mask, true); }

    void popTopmostUI(engine::Node* node);  // with all above it
    void closeUI(engine::Node* node);       // it alone
    void closeTopmostUI();
    void closeAllUI();

    bool isStacked(const engine::Node* node) const;
    bool isFullscreenUIShowed() const;
    bool isDialogLeaving() const;  // a closed one still shrinks away
    engine::Node* getTopmostUI() const { return isEmpty() ? nullptr : stack_.back().node.get(); }
    void customshowTopmostUI();
    void customShowCorner();

protected:
    bool isEmpty() const { return stack_.empty(); }
    void forgetAllUI() { stack_.clear(); }  // they stay as they are

    // The screen below makes way.
    virtual void onDialogOpens() {}
    virtual void onDialogOpened(bool /*fullscreen*/) {}
    virtual void onDialogsChanged(unsigned /*areas*/) {}  // those that every visible dialog allows

private:
    struct StackEntry {
        engine::Held<engine::Node> node;
        unsigned mask = 0;
        bool fullscreen = false;
    };

    size_t findEntry(const engine::Node* node) const;  // the size of the stack when it is not there
    void retireEntry(size_t index);
    void closeRanks();                             // once one has left from among the others
    std::vector<StackEntry> visibleGroup() const;  // from the top down to the first full-screen one

    std::vector<StackEntry> stack_;

    // ---- the dialogs of dialog_table.cpp: built_dialogs.cpp
public:
    // A dialog is built hidden when it is first asked for, and destroyed when it leaves the stack. Null when
    // it cannot be built.
    template <class Dialog>
    Dialog* getDialog() {
        return static_cast<Dialog*>(getDialog(typeid(Dialog)));
    }
    CommonLayer* getDialog(std::string_view className);
    CommonLayer* getDialog(const std::type_info& type);
    CommonLayer* findDialog(std::string_view className) const;  // never builds
    bool showsDialog(std::string_view className) const;
    void removeExistLayer(engine::Node* node);

private:
    struct BuiltDialog {
        const DialogKind* kind = nullptr;
        engine::Held<CommonLayer> layer;
    };

    CommonLayer* getDialog(const DialogKind* kind);

    std::vector<BuiltDialog> builtDialogs_;
};

}  // namespace Tarnhold
