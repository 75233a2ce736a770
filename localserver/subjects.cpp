// The documents of the hero's subjects.
#include "localserver/subjects.h"

#include <algorithm>

#include "Classes/netpkt/packets_connection.h"
#include "localserver/session.h"

namespace localserver {

using Tarnhold::XmlFields;

XString documentOf(const char* name, const std::function<void(XmlFields&)>& write) {
    XmlNode element;
    element.name = name;
    XmlFields x(element, false);
    write(x);
    XString text;
    return element.ToString(text);
}

void sendSubject(Session& session, const Subject& subject) {
    NetPacket_EnableSubject message;
    message.name = subject.name;
    message.xml = subject.xml;
    session.send(message);
}

void sendSubject(Session& session, const char* name, void (*write)(Hero&, XmlFields&)) {
    sendSubject(session, {name, documentOf(name, [&](XmlFields& x) { write(session.hero(), x); })});
}

std::vector<Subject> subjectsOf(Hero& hero) {
    std::vector<Subject> subjects = hero.subjects;
    auto add = [&](const char* name, void (*write)(Hero&, XmlFields&)) {
        if (std::ranges::none_of(hero.subjects, [&](const Subject& given) { return given.name == name; }))
            subjects.push_back({name, documentOf(name, [&](XmlFields& x) { write(hero, x); })});
    };
#define SUBJECT(name, function) add(name, function);
    LOCAL_SERVER_SUBJECTS(SUBJECT)
#undef SUBJECT
    if (hero.level >= Arena::kOpeningLevel) add("Athletics", writeArena);
    return subjects;
}

}  // namespace localserver
