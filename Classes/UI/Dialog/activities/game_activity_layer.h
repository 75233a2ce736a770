// The activities that are there all day: what each is about, from which level on, and the way in.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

class CGameActivityLayer : public CommonFullScreenFuncLayer {
public:
    enum Type : uint32_t {
        kBattles = 0,
        kStaminaHandout = 1,
        kWorldBoss = 2,
        kThiefHunt = 3,
        kLevelGifts = 4,
        kTimePrison = 5,
        kOffers = 6,  // several, by their number of entries
        kSevenDays = 7,
        kNewbieShop = 8,
        kTreasureBowl = 9,
        kWorship = 10,
        kTombRaiding = 11,
        kDuels = 12,
        kNeverListed = 13,
        kSunShooting = 14,
    };

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    void btnEnterActivity(int id, unsigned choice);  // of the row's buttons: a GameActivityCtl::Choice

protected:
    using Entry = QXGameActivity::Entry;

    enum RowTag {
        kDescriptionTag = 3,
        kEntriesTag = 4,
        kLevelTag = 5,
        kEnterTag = 6,
        kTimeTag = 7,
        kMarkTag = 8,
        kBuyEntryTag = 9,
        kNameTag = 102,
    };

    // What the list of timed events does in its own way.
    virtual OpenMainBtnClassify getMainBtn() const;  // which leads here
    virtual bool isListed(const CounterpartData& record) const;
    virtual bool hasFixedOrder() const { return false; }  // else it shows first what is on, or looked for
    virtual void UpdateUI(const Entry& entry);
    virtual void OnActivity(const Entry& entry);

    const engine::Node* rowOf(const Entry& entry) const;
    static void showRecord(const engine::Node* row, const CounterpartData& record, bool isOpen);
    void enableEntry(unsigned id, bool enabled);

    Tovic::Subscriptions news_;

private:
    static bool hasHours(const CounterpartData& record);
    static bool isOnNow(const CounterpartData& record);

    void InitLayer();
    void addRow(Entry& entry, bool isFirst);
    void ActivityStart(unsigned id);
    void redraw(unsigned id);
    void setSign(const XString& name);  // marks the activity of that name

    void EnterActivity(unsigned id);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* rows_ = nullptr;  // the tag of a row is its activity's id
};

}  // namespace Tarnhold
