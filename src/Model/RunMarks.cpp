/*
 * Writes a mark and keeps a list of each group's keys with the run's end, by which a later run
 * finds the old marks.
 */
#include "src/Model/RunMarks.h"

#include "engine/io/Store.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"

void RunMarks::set(const std::string& group, int64_t runEnd, const std::string& key, int value)
{
    std::string listKey = group + "marks"; // the store cannot list its keys
    Value marks = libMM::getTableForKey(listKey);
    if (marks["end_ts"] != runEnd) {
        std::string account = "_" + std::to_string(User::getInstance().getUserID());
        for (const Value& old : marks["keys"].list()) Store::shared().set(old.text() + account, {});
        marks = {{"end_ts", runEnd}, {"keys", Value::table()}};
    }
    // The list is saved before the mark, so no mark is left unlisted.
    if (marks["keys"].placeOf(key) == 0) {
        marks["keys"].add(key);
        libMM::setTableForKey(listKey, marks);
    }
    libMM::setIntegerForKey(key, value);
}
