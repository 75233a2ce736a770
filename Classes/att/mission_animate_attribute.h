// A scene of the story, played by figures and their words.
#pragma once

#include "Classes/att/attributes.h"
#include "engine/values.h"

namespace Tarnhold {

// What one actor does in one step.
struct MissionAnimate_Role {
    uint32_t ID = 0;         // the same in all steps
    XString file;            // his action set, or "hero"
    int32_t shown = 0;       // 0 takes him off the scene
    engine::Point location;  // where he appears
    int32_t flip = 0;
    XString command;  // "act,NAME", "move,MS,X,Y" or "skill,ID,A,B,C"

    void fields(XmlFields& x) {
        x("Id", ID)("File", file)("Show", shown)("Flip", flip)("Location", location)("Param", command);
    }
};

struct MissionAnimateAttribute_SingleTalk {
    std::vector<MissionAnimate_Role> actors;
    XString words;  // none: no talk panel
    XString head;   // the speaker's portrait, "hero", or "black" for words alone on a black screen
    XString name;
    int32_t delay = 0;  // milliseconds until the next step; 0 waits for a touch
    XString effect;     // "shake,MS,A,B,C"

    void fields(XmlFields& x) {
        x("Words", words)("Head", head)("Name", name)("Param", effect)("Delay", delay)
            .children("role", actors);
    }
};

class MissionAnimateAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionAnimateAttribute.xml", 0x09E6D8E6523834FA};

    std::vector<MissionAnimateAttribute_SingleTalk> steps;
    XString scene;  // the map on which it plays

    void fields(XmlFields& x) override { x("Id", ID)("Guid", Guid)("Scene", scene).children("talk", steps); }
};

}  // namespace Tarnhold
