// The training of the hero's original spirit: the server rolls changes to six of his stats, and the player
// takes them or rolls again. What he has taken is the subject's battle share.
#pragma once

#include <optional>

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class HeroParts;

class QXCultureGodSubject : public NamedSubject<QXCultureGodSubject> {
public:
    static constexpr char kName[] = "CultureGod";
    enum Training : int { OnceForCopper, TenForCopper, OnceForGold, TenForGold, Confirm };

    struct attri {
        int32_t stat = 0;  // life, mana, physical damage and defence, magic damage and defence: 0 to 5
        int32_t change = 0;

        bool operator==(const attri&) const = default;
    };

    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;

    static bool isForGold(int kind) { return kind == OnceForGold || kind == TenForGold; }
    // Each training of a day is dearer than the one before. Nothing without a table of prices.
    static std::optional<int64_t> priceOf(int kind, uint32_t trainingsBefore);

    bool hasPillsFor(int kind) const;
    bool Startculture(int kind);
    bool SureCulture();     // takes the roll, once the server confirms it
    bool isTaking() const;  // the server has been asked
    bool IsShowNotify() const;

    bool SetPktAttri(std::vector<attri> roll);  // false for one that he has dropped
    bool hasRoll() const { return !roll_.empty(); }
    void dropRoll();
    void CultureOk();
    // Of the roll that waits: the first change of a stat, the first gain, the first loss; or 0.
    int GetChangeAttriValue(int stat) const;
    int GetAddAttributeValue() const;
    int GetSubTractAttributeValue() const;

    bool AddExp(unsigned value, bool);  // a store
    bool LevelChange(unsigned newLevel);

    bool isRollSeen = false;  // else it has come while his dialog was closed
    uint32_t trainingsToday = 0;
    uint32_t level = 0, exp = 0;
    uint32_t lastUseProficiency = 0;

private:
    std::vector<attri> roll_;      // that the player decides about
    std::vector<attri> taken_;     // that the server still has to confirm
    std::vector<attri> dropped_;   // the latest, of which the server doesn't hear
    bool isOfferedAgain_ = false;  // the server hasn't let him take it
    uint32_t flag_ = 0;            // the server's; only carried along
};

struct CultureScreens {
    ScreenEvent<> rolled;        // the player may take it
    ScreenEvent<> confirmed;     // he has taken it
    ScreenEvent<> countChanged;  // the next training has another price
};

}  // namespace Tarnhold
