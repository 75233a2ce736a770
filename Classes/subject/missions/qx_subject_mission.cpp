// Which missions the hero may accept and hand in, and how the server's decisions change his log.
#include "Classes/subject/missions/qx_subject_mission.h"

#include <algorithm>
#include <optional>
#include <set>

#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/packed_words.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr unsigned kMainLineSlack = 30;
constexpr unsigned kAcceptedEffect = 7;

void celebrate(const char* soundKey, unsigned effect) {
    playConfiguredSound(soundKey);
    screens<MissionScreens>().showEffect(effect);
}

// What comes with the mission may still be refused.
void confirm(const Request<NetPacket_IntInt>& request, std::optional<unsigned> id = {}) {
    unansweredRequests().confirm([&](const Bytes& frame) {
        const auto asked = readAs(request, frame);
        return asked && (!id || unsigned(asked->value2) == id);
    });
}

struct SavedMission {
    uint32_t id = 0;
    int32_t record = 0;

    void fields(XmlFields& x) { x("ID", id)("R", record); }
};

}  // namespace

stl::shared_ptr<QXMission> QXMission::make(const MissionAttribute* attribute) {
    if (!attribute) return {};
    auto mission = stl::shared_ptr<QXMission>::make();
    mission->attribute = attribute;
    return mission;
}

stl::shared_ptr<QXMission> QXMission::make(unsigned id) {
    return make(theAtt.table<MissionAttribute>().find(id));
}

unsigned QXMission::get_ID() const {
    return attribute->ID;
}

void QXMission::FillSorttag(const QXMissionSubject* subject) {
    const uint32_t underway = attribute->purpose->IsPayable(this, subject) ? 0 : 0x80000000;
    const uint32_t aside = attribute->isMainLine() ? 0 : 0x40000000;
    sortTag = (0x09999999 - (get_ID() & 0x0FFFFFFF)) | underway | aside;
}

int QXMissionSubject::SerializeXml(XmlNode& node, int load, int) {
    serializeWords(node, load, completedBits_);
    std::vector<SavedMission> saved;
    if (!load) {
        for (const Mission& mission : activeMissions_)
            saved.push_back({mission->get_ID(), mission->record});
    }
    XmlFields(node, load).children("M", saved);
    if (!load) return 1;

    activeMissions_.clear();
    confirm(kHandInMission);
    for (const auto& [id, record] : saved) {
        if (Mission mission = QXMission::make(id)) activeMissions_.emplace_back(mission)->record = record;
    }
    sortMissions();
    event(this, MissionEvent::Deleted, 0, 0);  // the server may replace the log while it is on the screen
    return 1;
}

void QXMissionSubject::OnOwnerLevelChanged(int) {
    event(this, MissionEvent::LevelChanged, 0, 0);
}

// ---- Questions

QXMissionSubject::Mission QXMissionSubject::LookforMission(unsigned id) const {
    const auto found = std::ranges::find(activeMissions_, id, &QXMission::get_ID);
    return found == activeMissions_.end() ? nullptr : *found;
}

bool QXMissionSubject::IsCompleted(unsigned id) const {
    return id / 32 < completedBits_.size() && hasBit(completedBits_[id / 32], id % 32);
}

bool QXMissionSubject::IsPayable(const QXMission* mission) const {
    return mission && mission->attribute->purpose->IsPayable(mission, this);
}

bool QXMissionSubject::_CheckAcceptMission(const MissionAttribute* record, unsigned levelSlack) const {
    if (!record || !owner_) return false;
    const int level = owner_->get_Level();
    if (level + levelSlack < record->minLevel || (record->maxLevel && level > int(record->maxLevel)))
        return false;
    if (unsigned(owner_->get_VipLevel()) < record->vipLevel) return false;
    if (record->professions && !hasBit(record->professions, owner_->get_Profession())) return false;
    if (IsCompleted(record->ID) || LookforMission(record->ID)) return false;

    const auto completed = [this](unsigned id) { return IsCompleted(id); };
    return std::ranges::all_of(record->afterAll, completed) &&
           (record->afterOneOf.empty() || std::ranges::any_of(record->afterOneOf, completed));
}

bool QXMissionSubject::_CheckAdward(const QXMission* mission) const {
    if (!mission || !owner_) return false;
    return owner_->unit().Wallet_TestAddItem(mission->attribute->awardItems) == 0 || refuse("背包空间已满");
}

QXMissionSubject::Records QXMissionSubject::acceptableMissions(bool mainLineSlack) const {
    Records found;
    for (const MissionAttribute& record : theAtt.table<MissionAttribute>()) {
        if (!_CheckAcceptMission(&record, mainLineSlack && record.isMainLine() ? kMainLineSlack : 0))
            continue;
        found.push_back(&record);
        if (record.isMainLine()) mainLineSlack = false;
    }
    return found;
}

int QXMissionSubject::LookforAcceptableMission(Records& out, bool mainLineSlack) const {
    out = acceptableMissions(mainLineSlack);
    std::ranges::stable_sort(out, std::greater(), &MissionAttribute::minLevel);
    return int(out.size());
}

bool QXMissionSubject::IsHaveNewMission() {
    static std::set<unsigned> known;  // outlives the hero: logging in again makes no mission new
    const std::set<unsigned> before = std::exchange(known, {});
    for (const MissionAttribute* record : acceptableMissions(true)) {
        if (record->classify == MissionAttribute::kSideLine) known.insert(record->ID);
    }
    return !std::ranges::includes(before, known);
}

// ---- Changes

bool QXMissionSubject::mayAccept(const MissionAttribute* record) const {
    return activeMissions_.size() < kMaxActive && _CheckAcceptMission(record, 0);
}

QXMissionSubject::Mission QXMissionSubject::AcceptMission(unsigned id, bool decided) {
    if (decided) confirm(kAcceptMission, id);
    if (Mission held = LookforMission(id)) return held;
    if (id > kMaxId || IsCompleted(id)) return {};
    Mission mission = QXMission::make(id);
    if (!mission || !(decided || mayAccept(mission->attribute))) return {};

    activeMissions_.push_back(mission);
    sortMissions();
    if (!decided) unansweredRequests().onFailure([this, id] { DeleteMission(id, false); });
    event(this, MissionEvent::Accepted, id, 0);
    celebrate("Sound/TaskAc", kAcceptedEffect);
    return mission;
}

QXMissionSubject::Mission QXMissionSubject::CompleteMission(unsigned id, bool decided) {
    if (decided) confirm(kHandInMission, id);
    Mission mission = id > kMaxId ? nullptr : LookforMission(id);
    if (!mission || !(decided || (IsPayable(mission.get()) && _CheckAdward(mission.get())))) return {};

    std::erase(activeMissions_, mission);
    growToWord(completedBits_, id / 32, 20) |= 1u << id % 32;
    if (!decided) unansweredRequests().onFailure([this, mission] { reopen(mission); });
    event(this, MissionEvent::Completed, id, 0);
    celebrate("Sound/TaskDone", kMissionCompletedEffect);
    return mission;
}

void QXMissionSubject::reopen(const Mission& mission) {
    const unsigned id = mission->get_ID();
    completedBits_[id / 32] &= ~(1u << id % 32);
    activeMissions_.push_back(mission);
    sortMissions();
    event(this, MissionEvent::Deleted, 0, 0);  // the whole log is shown anew
}

QXMissionSubject::Mission QXMissionSubject::DeleteMission(unsigned id, bool sendToServer) {
    Mission mission = id > kMaxId ? nullptr : LookforMission(id);
    if (!mission) return {};

    std::erase(activeMissions_, mission);
    if (sendToServer && owner_) sendRequest(kAbandonMission(int32_t(id)));
    event(this, MissionEvent::Deleted, id, 0);
    return mission;
}

void QXMissionSubject::ChangeRecode(QXMission* mission, int record, bool) {
    if (!mission) return;
    mission->record = record;
    sortMissions();
    event(this, MissionEvent::Progressed, mission->get_ID(), record);
}

void QXMissionSubject::sortMissions() {
    for (const Mission& mission : activeMissions_)
        mission->FillSorttag(this);
    std::ranges::sort(activeMissions_, {}, &QXMission::sortTag);
}

}  // namespace Tarnhold
