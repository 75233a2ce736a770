// The hero's log of missions: those that he has completed, and those that he holds with their progress.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class MissionAttribute;
class QXMissionSubject;

enum class MissionEvent { Accepted, Deleted, Completed, Progressed, LevelChanged };

// A mission that the hero holds.
class QXMission {
public:
    // Null without a record.
    static stl::shared_ptr<QXMission> make(const MissionAttribute* attribute);
    static stl::shared_ptr<QXMission> make(unsigned id);

    unsigned get_ID() const;
    void FillSorttag(const QXMissionSubject* subject);

    uint32_t sortTag = 0;
    int32_t record = 0;  // the progress, as the server counts it
    const MissionAttribute* attribute = nullptr;
};

class QXMissionSubject : public NamedSubject<QXMissionSubject> {
public:
    static constexpr char kName[] = "Mission";
    static constexpr size_t kMaxActive = 20;
    static constexpr unsigned kMaxId = 0x100000;

    using Mission = stl::shared_ptr<QXMission>;
    using Records = std::vector<const MissionAttribute*>;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnOwnerLevelChanged(int level) override;

    // Those that can be handed in come first; then the main line before the others, then the higher id.
    const std::vector<Mission>& get_ActiveMissions() const { return activeMissions_; }
    Mission LookforMission(unsigned id) const;
    bool IsCompleted(unsigned id) const;
    bool IsPayable(const QXMission* mission) const;

    // levelSlack: the hero counts as that many levels higher.
    bool _CheckAcceptMission(const MissionAttribute* record, unsigned levelSlack) const;
    bool _CheckAdward(const QXMission* mission) const;  // does the award fit his bag? Says so when not.

    // The highest required level first. mainLineSlack: with the next main mission that he must still grow
    // into.
    int LookforAcceptableMission(Records& out, bool mainLineSlack) const;
    bool IsHaveNewMission();  // has a side mission become acceptable since the last call?

    // What the server has decided. Each gives the mission, or null when nothing has changed.
    Mission AcceptMission(unsigned id, bool = false);
    Mission CompleteMission(unsigned id, bool = false);
    Mission DeleteMission(unsigned id, bool sendToServer);  // sends when the player abandons it
    void ChangeRecode(QXMission* mission, int record, bool = false);

    Tovic::MultDelegate<void(QXMissionSubject*, MissionEvent, unsigned id, int record)> event;

private:
    Records acceptableMissions(bool mainLineSlack) const;
    void sortMissions();
    void setCompleted(unsigned id);

    std::vector<uint32_t> completedBits_;
    std::vector<Mission> activeMissions_;
    Records knownAcceptable_;
};

}  // namespace Tarnhold
