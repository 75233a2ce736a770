// A subject is one feature's share of the hero's state. The server fills it with XML at the login and keeps
// it up to date with messages; it may add to the hero's combat figures.
#pragma once

#include "Classes/att/battle_data.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;
class QXHeroUnit;

class QXSubject {
public:
    virtual ~QXSubject() = default;

    // Once, by whoever adds it: the hero, or the major subject that is its parent.
    virtual bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent);
    virtual const char* get_SubjectName() const = 0;
    virtual int get_Version() const { return 1; }

    // The server tells it as a whole: whatever is open shows it anew.
    void read(XmlNode& node);

    // FinishSerializeXml comes more than once, and may come before the XML does.
    virtual void PrepareSerializeXml(int /*load*/, int /*flags*/) {}
    virtual int SerializeXml(XmlNode& node, int load, int flags) = 0;
    virtual void FinishSerializeXml(int /*load*/, int /*flags*/) {}

    virtual void OnOwnerLevelChanged(int /*level*/) {}
    virtual void OnOwnerNameChanged(const XString& /*before*/, const XString& /*now*/) {}
    virtual void OnOwnerExteriorChanged(unsigned) {}
    virtual void OnOwnerOnlineChanged(bool) {}
    virtual void OnOwnerCostGold(int /*gold*/, const char* /*reason*/) {}
    virtual void OnNextDayUpdateSubject() {}

    virtual int get_NumMinor() const { return 0; }
    virtual stl::shared_ptr<QXSubject> get_MinorSubject(int /*index*/) { return {}; }

    // The battle share has changed: the hero adds his figures up again in his next frame.
    void StrikeDirty(QXSubject* from);

    HeroParts* get_Owner() const { return owner_; }
    stl::shared_ptr<QXHeroUnit> get_Master() const;

    BattleData battleShare;

protected:
    HeroParts* owner_ = nullptr;
    QXSubject* parent_ = nullptr;
    unsigned dirtyBit_ = 0;
};

// Gives a subject class its name in the registry, which it says once: `static constexpr char kName[] =
// "Home";`.
template <class Subject, class Base = QXSubject>
class NamedSubject : public Base {
public:
    const char* get_SubjectName() const final { return Subject::kName; }
};

}  // namespace Tarnhold
