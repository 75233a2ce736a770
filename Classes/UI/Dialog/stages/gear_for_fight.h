// Nobody goes to a fight with his new armour in the bag: what lacks is put on, and he hears of it there.
#pragma once

namespace Tarnhold {

class HeroParts;

void putOnBestGear(const HeroParts& hero);
void tellOfNewGear();  // once the fight has begun

}  // namespace Tarnhold
