/*
 * Table helpers that work on `Value` lists and maps. `cp` builds a new table recursively, while
 * the others change the list they are given, even through a const reference, so a caller's own
 * list is altered. List places count from 1, and place 0 means that nothing was found.
 */
#include "src/Common/Tables.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"

Value Tables::cp(const Value& table)
{
    Value copy = Value::table();
    for (const auto& [key, value] : table.fields()) {
        // A text is kept only as a number: " 12 " becomes 12, and "abc" drops its key.
        if (!value.isText())
            copy.set(key, value.isTable() ? cp(value) : value);
        else if (double number = 0; parseNumber(trim(value.text()), number))
            copy.set(key, number);
    }
    return copy;
}

void Tables::minus(const Value& list, const Value& taken)
{
    // Each value takes away one item at most: {5, 5, 7} minus {5} leaves {5, 7}.
    for (const auto& [key, value] : taken.fields())
        if (size_t place = list.placeOf(value)) list.removeItem(place);
}

Value Tables::mergeArr(std::initializer_list<Value> lists)
{
    Value first;
    for (const Value& list : lists) {
        if (!first.exists()) {
            first = list;
            continue;
        }
        int length = static_cast<int>(list.length()); // fixed, since the list may be the first one again
        for (int place = 1; place <= length; ++place) first.add(list[place]);
    }
    return first;
}

Value Tables::randomPop(const Value& list)
{
    if (list.length() == 0) return {};
    int place = static_cast<int>(Random::shared().whole(1, static_cast<int64_t>(list.length())));
    Value item = list[place];
    list.removeItem(place);
    return item;
}
