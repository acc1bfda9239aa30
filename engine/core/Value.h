#pragma once

#include "engine/core/Object.h"

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The one dynamic type: null, boolean, number, text, table, function or object.
///
/// Tables are shared by reference; use deepCopy() for a copy. Reading never fails: a missing field is a null
/// Value (kind Nothing), which converts to the default you pass.
///
///     double win = reply["win"].number(0);
///     for (const Value& row : reply["rows"].list()) ...
///     send("collect", {{"id", 7}, {"list", Value::list({1, 2})}});
///
/// Table keys are texts and numbers, and "1" is not 1. A list has the keys 1..n.
class Value {
public:
    enum class Kind : uint8_t { Nothing, Boolean, Number, Text, Table, Function, Object };
    using Function = std::function<Value(const Value&)>;
    struct Field;
    class List;
    class Fields;

    Value() noexcept { clear(); }
    Value(std::nullptr_t) noexcept { clear(); }
    template <std::same_as<bool> B>
    Value(B b) noexcept
    {
        clear();
        kind_ = Kind::Boolean;
        bytes_[0] = b;
    }
    template <class N>
    requires((std::integral<N> || std::floating_point<N> || std::is_enum_v<N>)&&!std::same_as<N, bool>)
        Value(N n)
    noexcept
    {
        clear();
        kind_ = Kind::Number;
        put(static_cast<double>(n));
    }
    Value(const char* text) : Value(std::string_view(text ? text : "")) {}
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(std::string_view text);
    /// A table with these fields.
    Value(std::initializer_list<Field> fields);
    /// A reference that does not keep the object alive.
    Value(const std::shared_ptr<::Object>& object);

    Value(const Value& other) noexcept { take(other), share(); }
    Value(Value&& other) noexcept { take(other), other.clear(); }
    Value& operator=(const Value& other) noexcept
    {
        Value copy(other);
        swap(copy);
        return *this;
    }
    Value& operator=(Value&& other) noexcept
    {
        swap(other);
        return *this;
    }
    ~Value() { release(); }
    void swap(Value& other) noexcept;

    /// The number of live tables, long texts and functions, for leak checks.
    static size_t alive() { return alive_; }

    static Value table();
    static Value list(std::initializer_list<Value> items);
    static Value function(Function function);

    Kind kind() const { return kind_; }
    bool exists() const { return kind_ != Kind::Nothing; }
    bool isBoolean() const { return kind_ == Kind::Boolean; }
    bool isNumber() const { return kind_ == Kind::Number; }
    bool isText() const { return kind_ == Kind::Text; }
    bool isTable() const { return kind_ == Kind::Table; }
    bool isFunction() const { return kind_ == Kind::Function; }
    bool isObject() const { return kind_ == Kind::Object; }
    /// True unless the value is null or false.
    explicit operator bool() const { return exists() && !(isBoolean() && !bytes_[0]); }

    bool boolean(bool otherwise = false) const { return isBoolean() ? bytes_[0] != 0 : otherwise; }
    double number(double otherwise = 0) const { return isNumber() ? get<double>() : otherwise; }
    /// The number truncated to an integer, clamped to the range of int64_t.
    int64_t integer(int64_t otherwise = 0) const;
    /// For numbers from outside that index or bound a loop; see place() and countUpTo().
    /// The number when it is whole and between `least` and `most`; otherwise nothing, never the nearest
    /// allowed one.
    std::optional<int> whole(int least, int most) const;
    /// A place in a list of `size` items, which count from 1, or nothing.
    std::optional<int> place(size_t size) const
    {
        return whole(1, static_cast<int>(std::min<size_t>(size, INT32_MAX)));
    }
    /// How many of something there are, at most `most`; 0 for anything else.
    int countUpTo(std::ptrdiff_t most) const
    {
        return whole(0, static_cast<int>(std::min<std::ptrdiff_t>(most, INT32_MAX))).value_or(0);
    }
    std::string text(std::string_view otherwise = "") const;
    /// Lenient conversions between numbers and texts ("12"), for ids that come in both forms.
    double toNumber(double otherwise = 0) const;
    std::string toText(std::string_view otherwise = "") const;
    /// The object if it is still there and of this type.
    template <class T>
    std::shared_ptr<T> object() const
    {
        return std::dynamic_pointer_cast<T>(anyObject());
    }
    /// Calls the function; returns null when this is not a function.
    Value operator()(const Value& argument = {}) const;

    const Value operator[](std::string_view key) const;
    const Value operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }
    const Value operator[](double key) const;
    const Value operator[](int key) const { return (*this)[static_cast<double>(key)]; }
    const Value operator[](const Value& key) const;
    bool has(const Value& key) const { return find(key) != nullptr; }
    /// Walks "a.b.3": each segment is tried as a text key first, then as a number.
    const Value at(std::string_view path) const;

    /// Writes a field; a null value removes it. Only tables can be written to, and all holders see the
    /// change.
    void set(const Value& key, Value value) const;
    /// Appends to the list.
    void add(Value value) const;
    /// Inserts into the list before `place` (1 is the front) and removes from it; later items move.
    void insert(size_t place, Value value) const;
    void removeItem(size_t place) const;
    void removeAll() const;

    /// The place of the first item that equals the value; 0 when there is none.
    size_t placeOf(const Value& value) const;

    /// length() counts the items 1..n; the others count all fields.
    size_t length() const;
    size_t count() const;
    bool empty() const { return count() == 0; }
    /// list() iterates the items 1..n; fields() all keys with their values: items first, the rest in order of
    /// insertion. The table may change during iteration; added entries may or may not be visited.
    List list() const;
    Fields fields() const;

    Value deepCopy() const;
    /// Same value; the same table, function or object.
    bool operator==(const Value& other) const;
    /// Same content, tables compared field by field.
    bool sameAs(const Value& other) const;

private:
    static inline size_t alive_ = 0;
    struct Shared;
    struct LongText;
    struct Table;
    struct FunctionBox;
    struct ObjectBox;
    friend class List;
    friend class Fields;

    static constexpr uint8_t kLong = 0xff; // length_ of a text kept outside
    static constexpr size_t kShortMost = 14;

    void clear() noexcept { std::memset(static_cast<void*>(this), 0, sizeof *this); }
    void take(const Value& other) noexcept { std::memcpy(static_cast<void*>(this), &other, sizeof *this); }
    template <class T>
    void put(T value) noexcept
    {
        std::memcpy(bytes_ + 6, &value, 8);
    }
    template <class T>
    T get() const noexcept
    {
        T value;
        std::memcpy(&value, bytes_ + 6, 8);
        return value;
    }
    bool isShared() const { return kind_ > Kind::Text || (kind_ == Kind::Text && length_ == kLong); }
    void share() const noexcept
    {
        if (isShared()) ++*get<uint32_t*>();
    }
    void release() noexcept
    {
        if (isShared() && --*get<uint32_t*>() == 0) destroy();
    }
    void destroy() noexcept;
    std::string_view view() const;
    Table* body() const { return isTable() ? get<Table*>() : nullptr; }
    const Value* find(const Value& key) const;
    const Value* step(std::string_view segment) const;
    uint64_t hash() const;
    std::shared_ptr<::Object> anyObject() const;
    static Value adopt(Kind kind, Shared* shared);
    Value copyInto(std::vector<std::pair<const Table*, Value>>& seen) const;

    // 16 bytes: short texts lie in place, numbers and pointers in the last eight.
    alignas(8) Kind kind_;
    uint8_t length_;
    char bytes_[kShortMost];
};

struct Value::Field {
    Value key;
    Value value;
};

/// The items of a list. Holds the table, so walking a temporary is safe.
class Value::List {
public:
    class Iterator {
    public:
        const Value operator*() const;
        Iterator& operator++()
        {
            ++place_;
            return *this;
        }
        bool operator!=(const Iterator&) const;

    private:
        friend class List;
        Iterator(const Value* table, size_t place) : table_(table), place_(place) {}
        const Value* table_;
        size_t place_;
    };
    Iterator begin() const { return {&table_, 0}; }
    Iterator end() const { return {&table_, 0}; }

private:
    friend class Value;
    explicit List(const Value& table) : table_(table) {}
    Value table_;
};

/// All fields of a table: `for (const auto& [key, value] : block.fields())`.
class Value::Fields {
public:
    class Iterator {
    public:
        Field operator*() const;
        Iterator& operator++()
        {
            ++place_;
            return *this;
        }
        bool operator!=(const Iterator&);

    private:
        friend class Fields;
        Iterator(const Value* table, size_t place) : table_(table), place_(place) {}
        const Value* table_;
        size_t place_;
    };
    Iterator begin() const { return {&table_, 0}; }
    Iterator end() const { return {&table_, 0}; }

private:
    friend class Value;
    explicit Fields(const Value& table) : table_(table) {}
    Value table_;
};
