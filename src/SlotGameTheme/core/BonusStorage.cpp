/*
 * Holds a working copy of one theme's bonus record and writes each change through to LoginControl
 * under the theme's id. resetBonusStorage() has to run first, because later reads and writes use
 * the id it sets.
 */
#include "src/SlotGameTheme/core/BonusStorage.h"

#include "src/Controllers/Login/LoginControl.h"

void BonusStorage::resetBonusStorage(int themeid)
{
    themeid_ = themeid;
    data_ = {};
}

void BonusStorage::saveBonusStorage(const Value& storage)
{
    data_ = storage;
    LoginControl::getInstance().saveBonus(themeid_, storage);
}

Value BonusStorage::openBonusStorage(const Value& bonusId)
{
    data_ = LoginControl::getInstance().getBonus(themeid_);
    if (!data_.isTable() || !data_["bonus_id"].sameAs(bonusId)) saveBonusStorage({{"bonus_id", bonusId}});
    return data_;
}

Value BonusStorage::getBonusStorageData()
{
    // While the copy holds nothing, each call asks LoginControl again.
    if (!data_.exists()) data_ = LoginControl::getInstance().getBonus(themeid_);
    return data_;
}

Value BonusStorage::getBonusStorageByKey(std::string_view key, const Value& otherwise)
{
    Value value = getBonusStorageData()[key];
    return value.exists() ? value : otherwise;
}

void BonusStorage::updateBonusStorageByKey(std::string_view key, const Value& value)
{
    Value storage = getBonusStorageData();
    // Without a table the update is dropped, so openBonusStorage() must have started a record
    // before.
    if (!storage.isTable()) return;
    storage.set(key, value);
    saveBonusStorage(storage);
}
