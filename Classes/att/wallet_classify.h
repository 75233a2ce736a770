// The six containers in which a hero keeps goods.
#pragma once

#include "Classes/att/xml_fields.h"

namespace Tarnhold {

enum class WalletClassify : int32_t {
    Equipment,  // what is worn, each piece in the slot that its item names
    Backpack,
    BuyBack,
    TreasureShop,
    Gems,
    MagicEquipment,
    None,  // of goods that no wallet holds
};
constexpr unsigned kWalletCount = unsigned(WalletClassify::None);

// The attribute "Wallet" of items and shops. Only gems and magic equipment have their own numbers there; 8
// stands for the equipment, and everything else goes into the backpack.
inline void walletField(XmlFields& x, WalletClassify& wallet) {
    constexpr auto kEquipmentInFiles = WalletClassify(8);
    WalletClassify written = wallet == WalletClassify::Equipment ? kEquipmentInFiles : wallet;
    x("Wallet", written);
    if (!x.reads) return;
    wallet = written == kEquipmentInFiles ? WalletClassify::Equipment : WalletClassify::Backpack;
    if (written == WalletClassify::Gems || written == WalletClassify::MagicEquipment) wallet = written;
}

}  // namespace Tarnhold
