// A subject whose share is the sum of two goods' figures. The registry doesn't know it.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXGoodsSubject : public NamedSubject<QXGoodsSubject> {
public:
    static constexpr char kName[] = "Goods";

    int SerializeXml(XmlNode&, int, int) override { return 1; }
    void UpdateBD() {
        battleShare = firstGoods;
        battleShare += secondGoods;
    }

    BattleData firstGoods, secondGoods;
};

}  // namespace Tarnhold
