/*
 * Reads set titles, card titles and decoration layers from two tables kept in one shared object,
 * and answers a missing entry with nullopt or an empty table.
 */
#include "src/Systems/Collection/CardCatalogue.h"

#include "engine/core/Singles.h"
#include "src/Common/DataFile.h"

namespace {

/// Each table is read when it is first needed and its package is there.
struct CatalogueTables : Single<CatalogueTables> {
    Value titles, scenes;
};

const Value& loaded(Value& table, std::string_view path)
{
    // While the file is missing the table stays unset, so a later call tries again once the
    // package has arrived.
    if (!table.exists() && dataFile::exists(path)) table = dataFile::read("table", path);
    return table;
}

Value titlesOf(int set_idx)
{
    return loaded(CatalogueTables::getInstance().titles, "collection_base/titles")[set_idx];
}

std::optional<std::string> titleIn(const Value& title)
{
    return title.exists() ? std::optional(title.text()) : std::nullopt;
}

} // namespace

std::optional<std::string> CardCatalogue::setTitle(int set_idx)
{
    return titleIn(titlesOf(set_idx)["title"]);
}

std::optional<std::string> CardCatalogue::cardTitle(int set_idx, int card_idx)
{
    return titleIn(titlesOf(set_idx)["cards"][card_idx]);
}

Value CardCatalogue::decoration(int set_idx, int entry)
{
    // Rows count from 1, so entry 0, the background, is at index 1.
    Value row = loaded(CatalogueTables::getInstance().scenes, "collection/decorations")[set_idx][entry + 1];
    return row.exists() ? row : Value::table();
}
