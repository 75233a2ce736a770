// The famous persons of a hero, a dynasty at a time; behind the other tabs their visits, the formations that
// they stand in, and the skills that they have taught him. Of another player's hero it only shows them.
#pragma once

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CFamousFormationLayer;
class CFamousSkillLayer;
class CFamousVisitLayer;
class CommonPageScroll;
class FamousInfoLayer;
class FamousItemIconCtl;
class HeroParts;

// How much of something has been reached, for a label and a bar.
struct FamousProgress {
    XString text;
    float percent = 0;
};

class CFamousLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(CFamousLayer, CommonFullScreenFuncLayer);

    enum Tab : unsigned { kPersonsTab, kVisitsTab, kFormationsTab, kSkillsTab };

    CFamousLayer();
    ~CFamousLayer() override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void callbackVisibleTrue() override;
    void afterClose() override;
    bool BeforeUnitBtnActive(unsigned tab) override;

    // Whoever opens the dialog says first whose it is.
    void SetMaster(const stl::shared_ptr<HeroParts>& hero);
    void SetTabIndex(unsigned tab);                        // without turning to its page
    void btnTabNotMake(engine::Object* sender = nullptr);  // to the visits
    void OpenFamousInfoDialog(unsigned id);
    static void openVisits();  // the HUD's dialog, at that page

    void SetTabNotifyVisible();
    void SetFamousSkillTabVisible(bool dot);

    // ---- How famous persons look in all of these dialogs: famous_looks.cpp

    static constexpr unsigned kQualities = 6;

    static engine::Rgb GetColorByQuality(unsigned quality);  // red for one that is unknown
    static const char* GetFamousStateString(unsigned state);
    static XString getHeadFrame(unsigned quality);  // empty for one that is unknown
    static XString getRelationBar(unsigned state);  // likewise
    static XString getFormationCard(unsigned quality);
    static FamousProgress progressOf(unsigned points, unsigned full);
    static void showName(const engine::Node* control, int tag, const FamousAttribute& record);
    static void showHead(engine::Node* holder, const FamousAttribute& record, bool met);  // else his shadow

    // ---- What the server's news start: famous_layer_events.cpp

    // The story over all that is on the screen. Without its GUID it is the person's own.
    void SetSelfAnimateID(const FamousAttribute& record, const _GUID& story = {});
    CFamousVisitLayer* getVisitPage() const { return visits_; }  // null until it has been shown

private:
    void btnTabMake(engine::Object* sender = nullptr);
    void btnFormation(engine::Object* sender);
    void btnSkill(engine::Object* sender);
    void btnVisitAdd(engine::Object* sender);
    template <unsigned dynasty>
    void btnDynasty(engine::Object*) {
        ShowIndexFamous(dynasty);
    }

    CFamousPersonSubject* persons() const;
    bool showsLeadHero() const;
    void ShowIndexFamous(unsigned dynasty);
    void listPersons(bool fromTop = true);
    void fillCards();
    bool addCard();
    void showPerson(FamousItemIconCtl& card, const QXFamousUnit& person);
    void UpdateData(bool delay);
    void closeGuide();
    void guideToFirstPerson();

    void OnEventChanged(unsigned id, unsigned part);
    void tellOf(unsigned id);
    bool openInfo(const FamousAttribute* record);
    void OnFamousInfoLayerClose();

    void turnTo(engine::Node* page);  // null: the list
    void UpdateVisitUI();
    void showFormationGlow();

    // ---- famous_layer_events.cpp

    void listenToNews();
    void PlayAnimate(unsigned id, unsigned state);
    void ShowFamous(unsigned id);
    void SynRelationValue();
    void onStoryFinished();
    void onVisitStarted(const NetPacket_FamousVisit& news);
    void onVisitEnded(unsigned id);
    void onVisitTime(unsigned id, unsigned seconds);
    void SynFormation(int id);  // also when friends have come closer, and may stand in another

    CommonPageScroll* list_ = nullptr;
    engine::Node *panel_ = nullptr, *listPanel_ = nullptr;
    CTabControlButton *dynastyTabs_ = nullptr, *tabs_ = nullptr;
    stl::shared_ptr<HeroParts> master_;
    CFamousPersonSubject::Persons listed_;  // as the cards show them
    unsigned dynasty_ = CFamousPersonSubject::kDynasties - 1;
    CFamousVisitLayer* visits_ = nullptr;
    CFamousFormationLayer* formations_ = nullptr;
    CFamousSkillLayer* skills_ = nullptr;
    engine::Held<FamousInfoLayer> info_;  // shown, it is the HUD's child
    Tovic::Subscriptions news_, cards_;
};

}  // namespace Tarnhold
