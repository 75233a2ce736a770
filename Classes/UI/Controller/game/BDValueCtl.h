// A combat figure under its title, which flashes green when it rises and red when it falls.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CTTFLabel;
struct BattleData;
enum class BattleDataExClassify;
using BattleDataClassify = BattleDataExClassify;

// "bd_value_ctl".
class BDValueCtl : public CommonNode {
public:
    enum Tag { kValueTag = 1, kTitleTag = 2 };

    bool onAfterChildPrepared();

    void setTitle(const XString& title);
    void setTitle(BattleDataClassify stat);

    void setData(int value, bool animate);
    void setData(BattleDataClassify stat, int value, bool animate);
    // The stat of the title: its bonus in per cent where it has one, else its value.
    void setData(const BattleData& figures, bool animate);
    void setDataStr(const XString& text, bool animate, bool up);
    void setValueColor(engine::Rgb colour);  // until the next flash

    bool mark = true;       // numbers have a sign
    bool unify_atk = true;  // both attacks have the same title

private:
    XString written(int number) const;
    void showNumber(int number, const XString& text, bool animate);

    CTTFLabel* label_ = nullptr;
    engine::Rgb layoutColour_;
    BattleDataClassify stat_{};
    int shown_ = 0;
};

}  // namespace Tarnhold
