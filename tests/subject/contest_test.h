// A hero with goods, and short ways to speak of his subjects.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "tests/unit/goods_test.h"

class ContestTest : public HeroWithGoodsTest {
protected:
    void logInWithSubject(const char* name, const char* xml) {
        logInWith({}, [&](ServerHero& lin) { lin.subjects = {{name, xml}}; });
    }

    // These change the client's side only.
    static void setGold(int gold) { hero().stored(Tarnhold::Money_Gold) = gold; }
    static void setVipLevel(unsigned level) { hero().stored(Tarnhold::SingleValue_VipLevel) = level; }

    static void expectDocument(Tarnhold::QXSubject& subject, const char* xml) {
        XmlParse expected;
        ASSERT_TRUE(expected.Parse(xml));
        XmlNode saved;
        saved.name = expected.name;
        subject.SerializeXml(saved, 0, 0);
        XString ours, theirs;
        EXPECT_STREQ(saved.ToString(ours), expected.XmlNode::ToString(theirs));
    }
};
