// How each chat channel sends the hero's lines, and words and remembers those that come.
#include "Classes/unit/hero/qx_chat.h"

#include "Classes/common/profile_name.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

void addToHistory(const XString& path, const XString& msg, bool isSelf) {
    XmlNode& profile = game().profileDoc;
    XmlNode* history = profile.FindFirstNodeEx(path);
    if (!history) history = profile.AddNodeEx(path);
    if (history->children().size() >= QXPrivateChat::kMostInHistory) history->DelNode(0);
    XmlNode* line = history->AddNode("d");
    line->AddAttrib("m") = msg;
    line->AddAttrib("s") = isSelf ? "i" : "he";
}

}  // namespace

bool QXBaseChat::Initialize(const stl::shared_ptr<QXHeroUnit>& hero) {
    owner_ = hero;
    return true;
}

void QXBaseChat::say(const XString& text, const XString& extra) {
    auto hero = owner_.lock();
    if (!hero || text.IsEmpty()) return;
    XString masked = text;
    replaceKeywords(masked);
    if (deliver(*hero, masked, extra))
        receivedMsg(masked, hero->get_ShowName(), extra, false, 0, 0, uint8_t(hero->get_VipLevel()));
}

bool QXBaseChat::deliver(QXHeroUnit& hero, const XString& text, const XString&) {
    return sendUntilAnswered(NetPacket_Msg::said(type, text, hero.get_ShowName()));
}

void QXBaseChat::receivedMsg(const XString& msg, const XString& sender, const XString& extra, bool voice,
                             unsigned clipId, unsigned recordTime, unsigned char vipLevel) {
    const XString text =
        type == Chat_System ? getOriginalMsg(sender, extra, msg) : sender + translate(":") + msg;
    remember({isHeroHimself(sender), sender, text, clipId, voice, recordTime, vipLevel}, sender, extra);
}

const char* QXBaseChat::labelOf(ChatType type) {
    static constexpr const char* kLabels[] = {"【世界】", "【私聊】", "【宗门】", "【系统】"};
    return translate(kLabels[type]);
}

XString QXBaseChat::getOriginalMsg(const XString& from, const XString&, const XString& msg) const {
    return labelOf(type) + from + translate(":") + msg;
}

void QXBaseChat::remember(const PrivateMsgUnit& line, const XString& sender, const XString& extra,
                          size_t mostLines) {
    auto fire = [&](ChatEvent what, const XString& text, const XString& from, const XString& to) {
        event(what, type, 0, text, from, to, line.isVoice, line.clipId, line.recordTime, line.vipLevel);
    };
    if (lines.size() >= mostLines) {
        lines.pop_front();
        fire(ChatEvent::OldestDropped, {}, {}, {});
    }
    lines.push_back(line);
    fire(ChatEvent::LineAdded, line.text, sender, extra);
}

// ---- Private

bool QXPrivateChat::deliver(QXHeroUnit& hero, const XString& text, const XString& target) {
    sendUntilAnswered(NetPacket_Msg::said(type, text, hero.get_ShowName(), target));
    return false;
}

void QXPrivateChat::receivedMsg(const XString& msg, const XString& sender, const XString& extra, bool voice,
                                unsigned clipId, unsigned recordTime, unsigned char vipLevel) {
    auto hero = owner_.lock();
    if (!hero) return;
    // Who writes to him may differ from him only in capitals.
    const bool isSelf = isHeroToTheLetter(sender) || (isHeroHimself(sender) && !isHeroToTheLetter(extra));
    const XString& partner = isSelf ? extra : sender;
    addToHistory(historyPath(*hero, partner), msg, isSelf);

    remember({isSelf, partner, wording(isSelf, partner, msg), clipId, voice, recordTime, vipLevel}, sender,
             extra, kMostLines);
}

XString QXPrivateChat::wording(bool isSelf, const XString& partner, const XString& msg) {
    const char* me = translate("我");
    return translateFormat("%s对%s:%s", isSelf ? me : partner.c_str(), isSelf ? partner.c_str() : me,
                           msg.c_str());
}

XString QXPrivateChat::getOriginalMsg(const XString& from, const XString& to, const XString& msg) const {
    return translateFormat("%s%s对%s:%s", labelOf(type), from.c_str(), to.c_str(), msg.c_str());
}

XString QXPrivateChat::historyPath(const QXHeroUnit& hero, const XString& partner) {
    return "Chat/" + hero.ProfileStep() + "/" + profileStep(partner);
}

std::vector<QXBaseChat::PrivateMsgUnit> QXPrivateChat::history(const QXHeroUnit& hero,
                                                               const XString& partner) {
    std::vector<PrivateMsgUnit> lines;
    const XmlNode* kept = game().profileDoc.FindFirstNodeEx(historyPath(hero, partner));
    for (size_t i = 0; kept && i < kept->children().size(); ++i) {
        const XmlNode& line = *kept->children()[i];
        const bool isSelf = line.FindAttribValue("s") == "i";
        lines.push_back(
            {.isSelf = isSelf, .name = partner, .text = wording(isSelf, partner, line.FindAttribValue("m"))});
    }
    return lines;
}

// ---- Guild

bool QXGuildChat::deliver(QXHeroUnit& hero, const XString& text, const XString&) {
    return hero.guildSubject && hero.guildSubject->Talk(text);
}

// ---- System

void QXSystemChat::receivedMsg(const XString& msg, const XString& sender, const XString& extra) {
    if (!msg.IsEmpty()) remember({.name = sender, .text = getOriginalMsg(sender, extra, msg)}, sender, {});
}

void QXSystemChat::OnReciveSystemBroadcast(const XString& msg) {
    receivedMsg(msg, {}, {});
    event(ChatEvent::Broadcast, type, 0, msg, {}, {}, false, 0, 0, 0);
}

void QXSystemChat::OnReciveSystemModuleMsg(const XString& msg) {
    event(ChatEvent::ModuleNotice, type, 0, msg, {}, {}, false, 0, 0, 0);
}

}  // namespace Tarnhold
