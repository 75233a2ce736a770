// Activeness: the points of the day's tasks, whose total opens four boxes.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

// The kinds of tasks, as db/csv/active.csv counts them.
enum ActiveKind : unsigned {
    Active_Stages,
    Active_TrainingRoom,
    Active_GemHunter,
    Active_BeastIsland,
    Active_Fugitives,
    Active_Tower,
    Active_Tea,
    Active_SignIn,
    Active_Invasion,
    Active_WorldBoss,
    Active_Lottery,
    Active_Store,
    Active_Arena,
    Active_Spirit,
    Active_SpiritForGold,
    Active_FeedPet,
    Active_GatherElixir,
    Active_ComposeGem,
    Active_Present,
    Active_Visit,
    Active_Worship,
    Active_Tombs,
    Active_ExchangeCoin,
    Active_ThiefHunt,
    Active_ReplayStage,
    Active_Duel,
    Active_Count,
};

class QXActiteSubject : public NamedSubject<QXActiteSubject> {
public:
    static constexpr char kName[] = "Active";

    struct st_activetable {
        uint32_t kind = 0, points = 0;
        bool completed = false;

        void fields(XmlFields& x);
    };

    int get_Version() const override { return 0; }
    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int SerializeXml(XmlNode& node, int load, int flags) override;

    const std::vector<st_activetable>& get_Tasks() const { return tasks_; }  // the completed come last
    unsigned GetCurActiveNum() const;
    bool IsComplete(unsigned box) const;  // it is taken
    bool isBoxWaiting() const;
    void GetGoods(unsigned box);

    // The server's news. The HUD's button glows for a box that waits.
    void OnBoxesTaken(uint8_t bits);
    void Clear();
    bool SynActiveTypeNum(unsigned kind, unsigned points);
    void AddActiveNum(unsigned kind, unsigned);  // here, without the server
    static unsigned Transformation(unsigned kind);

    uint8_t boxesTaken = 0;  // a bit each

private:
    void listTasks();
    st_activetable* findTask(unsigned kind);
    void sortTasks();

    std::vector<st_activetable> tasks_;
};

}  // namespace Tarnhold
