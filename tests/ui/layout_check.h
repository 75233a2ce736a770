// Builds layouts and common controls in the running game, and names what a player would stumble over: unknown
// control types, callbacks that no class answers, missing files, controls that no finger can reach, panels
// and texts without room, and all else that the loader complains of.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

class LayoutCheck {
public:
    using Build = Tarnhold::CommonLayer* (*)(const char* path, engine::Node* parent);

    // As a dialog of that class which only answers its callbacks: it is not started.
    template <class Dialog>
    static Tarnhold::CommonLayer* as(const char* path, engine::Node* parent) {
        struct Unstarted : Dialog {
            bool initAfterCreate() override { return true; }
        };
        return Tarnhold::UIXMLMgr::createLayerWithXmlByPath<Unstarted>(path, parent);
    }

    // For one that places its controls itself when it starts.
    template <class Dialog>
    static Tarnhold::CommonLayer* started(const char* path, engine::Node* parent) {
        return Tarnhold::UIXMLMgr::createLayerWithXmlByPath<Dialog>(path, parent);
    }

    void checkLayout(const std::string& path, Build build = as<Tarnhold::CommonLayer>);

    // A class that is built from a common control and answers its callbacks.
    template <class Control>
    void addAnswerer() {
        answerers_.push_back(new Control);
        answerers_.back()->release();
    }
    // After the layouts, which have shown those that they use. The others are built alone; their callbacks
    // need an answer from any class that has been seen.
    void checkCommonControls();
    void checkDataLists();

    // One a line, each after the name of its layout or control. Empty when all is well.
    std::string findings;

private:
    void checkFiles(const std::string& where, const XmlNode& element);
    void checkFile(const std::string& where, const XString& value);
    template <class Make>
    engine::Node* checkBuild(const std::string& where, Make make);
    void note(const std::string& where, const std::string& what) { findings += where + ": " + what + '\n'; }

    std::set<XString> used_;  // common controls
    std::vector<engine::Held<engine::Node>> answerers_;
};

// The controls below a node that take touches and don't get all of them, each with the reason. One that is
// hidden counts as if it alone were shown.
std::vector<std::string> findUnreachableControls(engine::Node& root);
// The panel of a dialog that is cut off by the screen's edges, and texts with more lines than their box.
std::vector<std::string> findWhatLacksRoom(const engine::Node& root);
