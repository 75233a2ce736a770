// The effects that QXUnit::ShowEffect shows on any unit.
#pragma once

namespace Tarnhold {

struct StockEffect {
    const char* file;
    unsigned durationMs, tag;
};

inline constexpr StockEffect kStockEffects[] = {
    {"fx/buff/shell.tpxml", 1000000, 1000},
    {"fx/role/other/yuanzhu/jiacheng01.tpxml", 1000, 1001},
    {"fx/role/other/yuanzhu/tongyong01.tpxml", 1000, 1002},
};

}  // namespace Tarnhold
