#pragma once

#include "engine/core/Value.h"

/// What a theme's bonus game keeps on the device, so that it goes on where the player left it. It belongs to
/// one bonus game of the server, and to the player.
class BonusStorage {
public:
    /// Null when nothing is stored.
    Value getBonusStorageData();
    Value getBonusStorageByKey(std::string_view key, const Value& otherwise = {});
    void updateBonusStorageByKey(std::string_view key, const Value& value);
    void clearBonusStorage() { saveBonusStorage({}); }

protected:
    void resetBonusStorage(int themeid);
    /// Begins anew unless the stored one belongs to this bonus game.
    Value openBonusStorage(const Value& bonusId);

private:
    void saveBonusStorage(const Value& storage);

    int themeid_ = 0;
    Value data_; // as it was read or written last
};
