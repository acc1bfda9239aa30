#pragma once

#include "engine/core/Value.h"

#include <cmath>
#include <cstring>
#include <vector>

// What values share when they are copied. Only Value.cpp needs it.

// Every shared body begins with its count of holders.
struct Value::Shared {
    uint32_t holders = 1;

    Shared() { ++alive_; }
    ~Shared() { --alive_; }
    Shared(const Shared&) = delete;
    Shared& operator=(const Shared&) = delete;
};

struct Value::LongText : Shared {
    std::string text;
};

struct Value::FunctionBox : Shared {
    Function function;
};

struct Value::ObjectBox : Shared {
    std::weak_ptr<::Object> object;
    const ::Object* identity = nullptr;
};

/// A list part for the keys 1..n and, in order of insertion, all other fields. Above a few fields an open
/// hash over them serves the look-up.
struct Value::Table : Shared {
    static constexpr size_t kLinearMost = 8;
    static constexpr uint32_t kFree = 0;

    std::vector<Value> items;      // may hold nothing inside, never at its end
    std::vector<Field> fields;     // a removed field keeps its place with an empty key
    std::vector<uint32_t> buckets; // place in `fields` + 1
    size_t removed = 0;

    static bool itemPlace(const Value& key, size_t& place)
    {
        if (!key.isNumber()) return false;
        double number = key.get<double>();
        if (!(number >= 1 && number < 4e9) || number != std::floor(number)) return false;
        place = static_cast<size_t>(number) - 1;
        return true;
    }

    Value* find(const Value& key)
    {
        if (!key.exists()) return nullptr; // the key of removed fields
        size_t place;
        if (itemPlace(key, place) && place < items.size())
            return items[place].exists() ? &items[place] : nullptr;
        Field* field = findField(key);
        return field ? &field->value : nullptr;
    }

    /// Short texts and whole numbers are equal when their bytes are; only the rest needs a closer look.
    static bool matches(const Value& known, const Value& key)
    {
        uint64_t a[2], b[2];
        std::memcpy(a, static_cast<const void*>(&known), sizeof a);
        std::memcpy(b, static_cast<const void*>(&key), sizeof b);
        if (a[0] == b[0] && a[1] == b[1]) return true;
        return (key.length_ == kLong || key.isNumber()) && known == key;
    }

    Field* findField(const Value& key)
    {
        if (buckets.empty()) {
            for (Field& field : fields)
                if (matches(field.key, key)) return &field;
            return nullptr;
        }
        size_t mask = buckets.size() - 1;
        for (size_t b = key.hash() & mask; buckets[b] != kFree; b = (b + 1) & mask) {
            Field& field = fields[buckets[b] - 1];
            if (matches(field.key, key)) return &field;
        }
        return nullptr;
    }

    void set(const Value& key, Value&& value)
    {
        size_t place;
        if (itemPlace(key, place)) {
            if (place < items.size()) {
                items[place] = std::move(value);
                while (!items.empty() && !items.back().exists()) items.pop_back();
                return;
            }
            if (place == items.size() && value.exists()) {
                removeField(key);
                items.push_back(std::move(value));
                adoptFollowers();
                return;
            }
        }
        if (!value.exists()) return removeField(key);
        if (Field* field = findField(key)) {
            field->value = std::move(value);
            return;
        }
        append(key, std::move(value));
    }

    void append(const Value& key, Value&& value)
    {
        if (removed > 8 && removed * 2 > fields.size()) compact();
        fields.push_back({key, std::move(value)});
        if (fields.size() <= kLinearMost) return;
        if (buckets.size() < fields.size() * 2)
            rehash();
        else
            place(static_cast<uint32_t>(fields.size()));
    }

    void removeField(const Value& key)
    {
        Field* field = fields.empty() ? nullptr : findField(key);
        if (!field) return;
        field->key = {};
        field->value = {};
        ++removed;
    }

    // Number keys that were written before the list reached them belong to it now.
    void adoptFollowers()
    {
        while (fields.size() > removed) {
            Field* next = findField(Value(items.size() + 1));
            if (!next) return;
            items.push_back(std::move(next->value));
            next->key = {};
            next->value = {};
            ++removed;
        }
    }

    void compact()
    {
        std::erase_if(fields, [](const Field& field) { return !field.key.exists(); });
        removed = 0;
        buckets.clear();
        if (fields.size() > kLinearMost) rehash();
    }

    void rehash()
    {
        size_t size = 32;
        while (size < fields.size() * 4) size *= 2;
        buckets.assign(size, kFree);
        for (uint32_t i = 1; i <= fields.size(); ++i)
            if (fields[i - 1].key.exists()) place(i);
    }

    void place(uint32_t number)
    {
        size_t mask = buckets.size() - 1;
        size_t b = fields[number - 1].key.hash() & mask;
        while (buckets[b] != kFree) b = (b + 1) & mask;
        buckets[b] = number;
    }
};
