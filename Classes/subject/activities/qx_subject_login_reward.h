// The login reward: each day the player turns one of a few cards, and a series of days brings two more gifts.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXLoginReward : public NamedSubject<QXLoginReward> {
public:
    static constexpr char kName[] = "RewardSubject";
    static constexpr unsigned kNone = 100;  // as a card, and as a number of days
    enum Type : unsigned { Daily = 0, FirstSeries = 1, SecondSeries = 2 };

    struct Card {
        uint32_t kind = 0;  // 0 experience, 1 copper, 2 vitality
        uint32_t amount = 0;

        void fields(XmlFields& x);
    };

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { ClearDayData(); }

    void GetDayReward(unsigned card);
    void GetSeriesReward(unsigned days);

    bool GetRewardFlg(unsigned type) const;  // it is taken
    bool SetRewardFlg(unsigned type);        // what is no series clears both
    unsigned GetFlgByDays(unsigned days) const;
    unsigned GetDayByFlg(unsigned type) const;
    bool IsOpenSeriesReward(unsigned type) const;  // it waits for him

    bool IsOpenLandLayer() const;  // any of the three does
    bool OpenLandLayer();
    bool GetShowAwardFlg() const { return showsAward_; }
    bool SetShowAwardFlg(bool show);  // tells the server

    void SynRewardNum(unsigned picks) { picksLeft = picks; }
    void SynSeriesDay(unsigned days) { seriesDays = days; }
    void ClearDayData();
    void ClearData() { seriesDays = seriesTaken_ = 0; }
    bool AddGoodToWallet(const _GUID& item, int count);  // here, without a request

    // The server deals the cards.
    bool DayReward() { return true; }
    void RandDayReward() {}
    unsigned GetNumForIndex(unsigned) const { return 0; }

    uint32_t picksLeft = 1;  // today
    std::vector<Card> cards;
    uint32_t chosenCard = 0;
    uint32_t seriesDays = 0, week = 0;

private:
    uint32_t seriesTaken_ = 0;  // the types themselves are the bits
    bool showsAward_ = true;
};

}  // namespace Tarnhold
