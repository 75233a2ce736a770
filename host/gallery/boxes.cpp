// The page of the message boxes, the toast and a popup.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"
#include "host/gallery/gallery.h"

using namespace Tarnhold;

namespace {

constexpr char kLongText[] =
    "山不在高，有仙则名。水不在深，有龙则灵。斯是陋室，惟吾德馨。苔痕上阶绿，草色入帘青。"
    "谈笑有鸿儒，往来无白丁。可以调素琴，阅金经。无丝竹之乱耳，无案牍之劳形。\n南阳诸葛庐，西蜀子云亭。\n何陋"
    "之有？";

class BoxesPage : public CRuleLayer {
    LAYOUT_CALLBACKS(BoxesPage, CRuleLayer);

    bool initAfterCreate() override {
        popup_ = UIXMLMgr::createLayerWithXmlByPath<CRuleLayer>("gallery/popup.xml", this);
        if (popup_) popup_->setVisible(false);
        return popup_ && need(answer_, 2);
    }

    MessageLayer* heard(MessageLayer* box) { return box->setMessageCallback(this, &BoxesPage::showAnswer); }
    void showAnswer(unsigned answer) { answer_->setString(translateFormat("回答 0x%02x", answer)); }

    void notice(Object*) { heard(MessageLayer::create(translate("你所在的宗门被解散了"))); }
    void question(Object*) {
        heard(MessageLayer::create(translate(kLongText), MessageLayer::kBothButtons, translate("陋室铭")));
    }
    void countdown(Object*) {
        heard(MessageLayer::create(translate("与游戏服务器的连接已断开")))
            ->setBtnText(MessageLayer::kButton1, translate("返回登录"), 3);
    }
    void price(Object*) {
        const XString text = translateFormat("要花费%d铜币解锁%d个包裹吗?", 20000, 5);
        heard(MessageWithValueLayer::create(text, ValueIcon_Copper, 20000, nullptr, false));
    }

    void gold(Object*) { gameApp().notifyChargeGold("元宝不足，是否充值？"); }
    void coins(Object*) { gameApp().notifyChargeCoin("铜币不足"); }
    void store(Object*) { gameApp().notifyGoToStoreBuy("材料不足"); }
    // The price depends on the hero, so one stands in while the box is built.
    void stamina(Object*) {
        theAtt.initGlobalDatabase();
        gameApp().setLeadHero(QXHeroUnit::make());
        gameApp().notifyBuyStamina(true);
        gameApp().setLeadHero({});
    }

    void toast(Object*) { TipInfoLayer::create(translateFormat("点了 %d 次", ++toasts_)); }
    void longToast(Object*) {
        TipInfoLayer::create(translate("山不在高，有仙则名。水不在深，有龙则灵。\n何陋之有？"));
    }
    void modalToast(Object*) { TipInfoLayer::create(translate("正在连接服务器"), 5, true); }
    void openPopup(Object*) { popup_->setVisible(true); }

    CTTFLabel* answer_ = nullptr;
    CRuleLayer* popup_ = nullptr;
    int toasts_ = 0;
};

const CallbackTable<BoxesPage> BoxesPage::callbacks = {
    {"notice", &BoxesPage::notice},
    {"question", &BoxesPage::question},
    {"countdown", &BoxesPage::countdown},
    {"price", &BoxesPage::price},
    {"gold", &BoxesPage::gold},
    {"coins", &BoxesPage::coins},
    {"store", &BoxesPage::store},
    {"stamina", &BoxesPage::stamina},
    {"toast", &BoxesPage::toast},
    {"longToast", &BoxesPage::longToast},
    {"modalToast", &BoxesPage::modalToast},
    {"openPopup", &BoxesPage::openPopup},
};

const gallery::Page<BoxesPage> page("boxes");

}  // namespace
