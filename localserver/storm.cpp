#include "localserver/storm.h"

#include "localserver/message_ids.h"

namespace localserver {

using Iocp::NetHeader;

namespace {

// The newest take the places of others.
template <class T>
void note(std::vector<T>& values, const T& value, size_t place) {
    constexpr size_t kMost = 1000;
    values.size() < kMost ? values.push_back(value) : void(values[place % kMost] = value);
}

}  // namespace

// Every value of a message that the server has sent.
struct Storm::Notes : WireWords<Notes> {
    static constexpr bool reads = false;

    explicit Notes(Storm& storm) : storm(storm) {}

    void raw(std::integral auto word) { note(storm.numbers_, int64_t(word), storm.chance_()); }
    void raw(float) {}
    void raw(const _GUID& guid) { note(storm.guids_, guid, storm.chance_()); }
    void varint(uint64_t word) { raw(word); }
    void zigzag(int64_t word) { raw(word); }
    Notes& text(const XString& value) {
        note(storm.texts_, std::string(value.view()), storm.chance_());
        return *this;
    }
    Notes& binary(const Bytes&) { return *this; }

    template <class Message>
    static void take(Notes& notes, const Bytes& frame) {
        Message message;
        NetReadStream stream(frame.data(), unsigned(frame.size()));
        if (message.ReadStream(stream)) message.fields(notes);
    }
    void take(const Bytes& frame) {
#define TAKER(id, name, Message) {id, take<Message>},
        static const std::map<uint16_t, void (*)(Notes&, const Bytes&)> takers = {GAME_MESSAGES(TAKER)};
#undef TAKER
        if (auto found = takers.find(NetHeader::of(frame.data()).id); found != takers.end())
            found->second(*this, frame);
    }

    Storm& storm;
};

#define ID(id, name, Message) id,
const std::vector<uint16_t> Storm::kAllIds = {GAME_MESSAGES(ID)};
#undef ID

const std::set<uint16_t> Storm::kSendingAway = {
    messageId("VerifyVersion"),     messageId("Error"),
    messageId("NewHero"),           messageId("LoadHero"),
    messageId("EnterScene"),        messageId("EnterBattleScene"),
    messageId("LeaveBattleScene"),  messageId("EnterNextBattleScene"),
    messageId("EnterWorldBoss"),    messageId("EnterJJC_NpcRival"),
    messageId("EnterPK_HeroRival"), messageId("EnterJJC_HeroRival"),
    messageId("EnterTimePrision"),  messageId("NewbieComic")};

// What ends a fight comes seldom. After a subject or the last page of goods the client asks for all other
// subjects, and the town comes with them.
size_t Storm::rarityOf(uint16_t id) {
    static const std::set<uint16_t> kEndingFights = {
        messageId("SynchSubject"),  messageId("WalletSynchClient"),        messageId("Battle_CompleteResult"),
        messageId("Battle_Failed"), messageId("Battle_JJCCompleteResult"), messageId("Challenge_Finish")};
    return kSendingAway.contains(id) ? 500 : kEndingFights.contains(id) ? 50 : 1;
}

void Storm::joinIn(std::vector<Bytes>& answers) {
    Notes notes(*this);
    for (const Bytes& frame : answers)
        notes.take(frame);
    // Much of it makes the game ask for more: with more at a time it would never end.
    for (size_t count = below(8) ? below(3) : below(60); count > 0; --count) {
        const uint16_t id = anyId();
        if (below(rarityOf(id)) == 0) answers.push_back(lie(id));
    }
}

uint16_t Storm::anyId() {
    return oneOf(kAllIds);
}

Bytes Storm::lie(uint16_t id) {
    isWild_ = below(4) == 0;
    Bytes frame = makeFrame(id);
    if (below(4) == 0) damage(frame);
    frame.resize(std::min<size_t>(frame.size(), UINT16_MAX));
    const NetHeader header{id, uint16_t(frame.size())};
    memcpy(frame.data(), &header, sizeof header);
    return frame;
}

// Cut short, lengthened, of random bytes, or with one that is wrong.
void Storm::damage(Bytes& frame) {
    const size_t body = frame.size() - sizeof(NetHeader), kind = below(4);
    if (kind == 0) return frame.resize(sizeof(NetHeader) + below(body + 1));
    if (kind == 1) return frame.resize(frame.size() + below(100), uint8_t(below(256)));
    if (kind == 2)
        return std::generate(frame.begin() + sizeof(NetHeader), frame.end(), [&] { return below(256); });
    if (body > 0) frame[sizeof(NetHeader) + below(body)] = uint8_t(below(256));
}

int64_t Storm::nextNumber() {
    static const std::vector<int64_t> wild = {
        -1,   -2,    101,         127,       128,       129,        255,       401,      1101,
        1301, 65536, 100'000'000, INT32_MAX, INT32_MIN, UINT32_MAX, INT64_MAX, INT64_MIN};
    if (below(8) < insistence_) return favourite_;
    if (below(2)) return int64_t(below(below(3) ? 4 : 32));
    return oneOf(isWild_ ? wild : numbers_);
}

std::string Storm::nextText() {
    static const std::vector<std::string> wild = {
        "%s%n%d", "../../x", "\xF0\x9F", "a;b=;;=", "<a", "<a b='-1'><a/></a>", std::string(5000, 'W')};
    std::string text = oneOf(isWild_ && below(2) ? wild : texts_);
    static const std::vector<std::string> slips = {"", "-", "0", "99999999999", "\"", ";", "\n"};
    if (!text.empty() && below(4) == 0) text.replace(below(text.size()), 1, oneOf(slips));
    return text;
}

_GUID Storm::nextGuid() {
    return oneOf(guids_);
}

}  // namespace localserver
