// The HUD's button of one function of the game: hidden until the hero has earned the function.
#pragma once

#include "Classes/UI/Controller/controls/ImageButton.h"
#include "Classes/unit/hero/open_main_btn_classify.h"

namespace Tarnhold {

class QXMissionSubject;
enum class MissionEvent;

// "main_func_btn".
class MainFuncBtn : public ImageButton {
public:
    static constexpr int kEffectTag = 77777;

    // Null when there is no such picture.
    static MainFuncBtn* create(const XString& path, engine::Object* target,
                               engine::Method<engine::Object*> selector);

    OpenMainBtnClassify getFuncClassify() const { return function_; }
    void setFuncClassify(OpenMainBtnClassify function);  // and takes over its opening rule
    void setOpeningLevel(unsigned level) { openingLevel_ = level; }

    // Valid: the function is open. An invalid button is hidden; to show a valid one is the HUD's matter.
    bool getValid() const { return valid_; }
    void setValid(bool valid);
    void initValid(const QXMissionSubject* missions, unsigned heroLevel);
    // Whether this is what the button has been waiting for. It changes nothing.
    bool onEvent(MissionEvent event, unsigned missionId, unsigned heroLevel) const;

    // The glow that asks for attention.
    bool getRunAction() const { return glows_; }
    void setRunAction(bool glows);
    void onEnter() override;

    engine::Weak<MainFuncBtn> linkedBtn;  // the same function in another area: `initValid` opens it, too
    bool skipValidCheck = false;          // `initValid` leaves the button alone

private:
    void showGlow();
    bool isEarned(const QXMissionSubject* missions, unsigned heroLevel) const;

    OpenMainBtnClassify function_{};
    unsigned completedMission_ = 0, acceptedMission_ = 0, openingLevel_ = 0;  // 0 is no condition
    bool valid_ = false, glows_ = false;
};

}  // namespace Tarnhold
