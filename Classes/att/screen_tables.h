// The tables that tell screens what to show and when: guide steps, buttons and texts.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

// A step of the guide that points at controls.
struct LeadInfoAttribute {
    int step = 0;
    int targetTag = 0;  // 0 and -1: the owner itself; -2: its descendant with tag 0
    int ownerTag = 0;   // 0: any
    XString arrowText;
    int arrowDirection = 0;  // as on a keypad
    int shade = 0;           // 0: none; 1: around the target; else around the node with this tag
    int mission = 0;         // 0: no condition
    int correctsAnchor = 0;
    int previousStep = 0;   // 0: none; 9999: the main screen never offers this step by itself
    int containerKind = 0;  // the target is 1: a paged scroll, 2: a grid, and its unit is meant
    int unitIndex = 0;
    int missionState = 0;  // 0: not accepted, 1: under way, 2: ready to hand in, 3: completed
    int talkSide = 0;      // 1: the panel comes from above
    XString talk;
    _GUID subject;         // the goods or the famous person pointed at
    int maxHeroLevel = 0;  // 0: any

    bool FromCSV(Cells line) {
        return readCells(line, unread, step, targetTag, ownerTag, arrowText, arrowDirection, shade, mission,
                         correctsAnchor, previousStep, containerKind, unitIndex, missionState, talkSide, talk,
                         subject, unread, maxHeroLevel);
    }
};

// When a function of the main screen opens; 0 is no condition.
struct MainBtnOpenRuleAtt {
    int completedMission = 0;
    int acceptedMission = 0;
    int heroLevel = 0;
    XString name;
    XString icon;

    bool FromCSV(Cells line) {
        return readCells(line, unread, name, completedMission, acceptedMission, heroLevel, icon);
    }
};

// The button that lights up for a kind of notice. Only kinds that begin with "_" have one of their own.
struct TipInfoAtt {
    XString kind;
    int buttonTag = 0;

    bool FromCSV(Cells line) { return readCells(line, kind, buttonTag); }
};

struct ComicDes {
    XString text;

    bool FromCSV(Cells line) { return readCells(line, unread, text); }
};

struct LoadingText {
    XString text;

    bool FromCSV(Cells line) { return readCells(line, text); }
};

struct ScreenTables {
    std::vector<MainBtnOpenRuleAtt> mainButtonRules;  // an OpenMainBtnClassify
    std::vector<LeadInfoAttribute> guideSteps;
    std::unordered_map<XString, TipInfoAtt> tipButtons;
    std::vector<ComicDes> comicTexts;  // panel + 1
    std::vector<LoadingText> loadingTexts;
};

const ScreenTables& screenTables();  // all empty until everything is loaded

}  // namespace Tarnhold
