/*
 * Implements a 16-byte value that keeps short texts, booleans and numbers in place and points to a
 * counted body on the heap for the other kinds. Copies share the body, so a write through one
 * holder of a table shows in all. Reads of a field go through body(), which is null for anything
 * but a table, and end in a null Value; set(), add() and insert() throw there. A table has two
 * stores: items for the keys 1..n and fields for the rest, where a removed field leaves a gap with
 * a null key.
 */
#include "engine/core/Value.h"

#include "engine/core/Text.h"
#include "engine/core/ValueBodies.h"

#include <cmath>
#include <stdexcept>

Value::Value(std::string_view text)
{
    // Zeroes the unused bytes too. operator== and hash() read raw bytes, so equal short texts must
    // match in all 16.
    clear();
    kind_ = Kind::Text;
    // The length alone decides the form: 14 bytes lie in place, 15 go to the heap. operator==
    // relies on equal texts having the same form.
    if (text.size() <= kShortMost) {
        length_ = static_cast<uint8_t>(text.size());
        if (!text.empty()) std::memcpy(bytes_, text.data(), text.size());
        return;
    }
    auto* body = new LongText;
    body->text = text;
    length_ = kLong;
    put<Shared*>(body);
}

Value::Value(std::initializer_list<Field> fields) : Value(table())
{
    for (const Field& field : fields) set(field.key, field.value);
}

Value::Value(const std::shared_ptr<::Object>& object)
{
    clear();
    if (!object) return;
    auto* box = new ObjectBox;
    box->object = object;
    box->identity = object.get();
    // The plain address stays when the weak pointer has expired, so operator== can still compare
    // the references.
    kind_ = Kind::Object;
    put<Shared*>(box);
}

// Takes over the reference that a new body starts with, so the count is not raised here.
Value Value::adopt(Kind kind, Shared* shared)
{
    Value value;
    value.kind_ = kind;
    value.put(shared);
    return value;
}

Value Value::table()
{
    return adopt(Kind::Table, new Table);
}

Value Value::list(std::initializer_list<Value> items)
{
    Value list = table();
    for (const Value& item : items) list.add(item);
    return list;
}

Value Value::function(Function function)
{
    auto* box = new FunctionBox;
    box->function = std::move(function);
    return adopt(Kind::Function, box);
}

void Value::swap(Value& other) noexcept
{
    // Moves raw bytes and leaves the counts alone, since each body keeps as many holders as
    // before.
    char spare[sizeof(Value)];
    std::memcpy(spare, static_cast<void*>(this), sizeof spare);
    std::memcpy(static_cast<void*>(this), &other, sizeof spare);
    std::memcpy(static_cast<void*>(&other), spare, sizeof spare);
}

void Value::destroy() noexcept
{
    Shared* body = get<Shared*>();
    // The kind names the true type of the body. Short texts, numbers and booleans have none and do
    // not get here, so the default case is an object.
    switch (kind_) {
    case Kind::Text:
        delete static_cast<LongText*>(body);
        break;
    case Kind::Table:
        delete static_cast<Table*>(body);
        break;
    case Kind::Function:
        delete static_cast<FunctionBox*>(body);
        break;
    default:
        delete static_cast<ObjectBox*>(body);
    }
}

// A short text is viewed inside this Value itself, so the view must not outlive it or be used
// after an assignment to it.
std::string_view Value::view() const
{
    return length_ == kLong ? std::string_view(static_cast<LongText*>(get<Shared*>())->text)
                            : std::string_view(bytes_, length_);
}

int64_t Value::integer(int64_t otherwise) const
{
    if (!isNumber()) return otherwise;
    double number = get<double>();
    if (std::isnan(number)) return otherwise;
    // As a double this limit is rounded up to 2^63, which int64_t cannot hold, so the number
    // itself must be clamped too.
    if (number >= 9223372036854775807.0) return INT64_MAX;
    if (number <= -9223372036854775808.0) return INT64_MIN;
    return static_cast<int64_t>(number);
}

std::optional<int> Value::whole(int least, int most) const
{
    double number = isNumber() ? get<double>() : NAN;
    // Written as a negation so that NAN, which fails both comparisons, is refused along with 2.5
    // or a number out of range.
    if (!(number >= least && number <= most) || number != std::floor(number)) return {};
    return static_cast<int>(number);
}

std::string Value::text(std::string_view otherwise) const
{
    return std::string(isText() ? view() : otherwise);
}

double Value::toNumber(double otherwise) const
{
    if (isNumber()) return get<double>();
    double number;
    return isText() && parseNumber(view(), number) ? number : otherwise;
}

std::string Value::toText(std::string_view otherwise) const
{
    if (isNumber()) return numberText(get<double>());
    if (isBoolean()) return boolean() ? "true" : "false";
    return text(otherwise);
}

std::shared_ptr<::Object> Value::anyObject() const
{
    return isObject() ? static_cast<ObjectBox*>(get<Shared*>())->object.lock() : nullptr;
}

Value Value::operator()(const Value& argument) const
{
    if (!isFunction()) return {};
    Value keep(*this); // the function may drop the last reference to itself
    return static_cast<FunctionBox*>(get<Shared*>())->function(argument);
}

uint64_t Value::hash() const
{
    uint64_t a, b;
    if (kind_ == Kind::Text && length_ == kLong) {
        // Equal long texts may lie in different bodies, so the content is hashed and not the
        // pointer.
        a = std::hash<std::string_view>()(view());
        b = kLong;
    } else {
        // The first word covers kind, length and six bytes of text; the second covers the number,
        // the pointer or the last eight bytes of text.
        std::memcpy(&a, static_cast<const void*>(this), 8);
        std::memcpy(&b, bytes_ + 6, 8);
    }
    uint64_t mixed = (a ^ (b * 0x9e3779b97f4a7c15ull)) * 0xff51afd7ed558ccdull;
    // Multiplying carries bits only upwards, so the high half is folded back into the low one.
    return mixed ^ (mixed >> 32);
}

const Value* Value::find(const Value& key) const
{
    Table* table = body();
    return table ? table->find(key) : nullptr;
}

const Value Value::operator[](const Value& key) const
{
    const Value* found = find(key);
    return found ? *found : Value();
}

const Value Value::operator[](std::string_view key) const
{
    return (*this)[Value(key)];
}

const Value Value::operator[](double key) const
{
    return (*this)[Value(key)];
}

const Value* Value::step(std::string_view segment) const
{
    Table* table = body();
    if (!table) return nullptr;
    if (const Value* found = table->find(Value(segment))) return found;
    double number;
    if (!parseNumber(segment, number)) return nullptr;
    const Value* found = table->find(Value(number));
    return found && *found ? found : nullptr;
}

const Value Value::at(std::string_view path) const
{
    const Value* place = this;
    while (place) {
        // "rows.3" steps into "rows", then into "3". A segment that is not found makes `place`
        // null and ends the walk.
        size_t dot = path.find('.');
        place = place->step(path.substr(0, dot));
        if (dot == std::string_view::npos) break;
        path.remove_prefix(dot + 1);
    }
    return place ? *place : Value();
}

void Value::set(const Value& key, Value value) const
{
    Table* table = body();
    if (!table) throw std::logic_error("a field was written to a value that is no table");
    if (!key.isText() && !key.isNumber()) throw std::logic_error("a table key must be a text or a number");
    table->set(key, std::move(value));
}

void Value::add(Value value) const
{
    set(Value(length() + 1), std::move(value));
}

void Value::insert(size_t place, Value value) const
{
    Table* table = body();
    // Place size + 1 is allowed and appends. A null is refused, as it would leave a hole in the
    // list.
    if (!table || place < 1 || place > table->items.size() + 1 || !value.exists())
        throw std::logic_error("an item was inserted outside its list");
    table->items.insert(table->items.begin() + static_cast<long>(place) - 1, std::move(value));
    table->adoptFollowers();
}

void Value::removeItem(size_t place) const
{
    Table* table = body();
    if (!table || place < 1 || place > table->items.size()) return;
    table->items.erase(table->items.begin() + static_cast<long>(place) - 1);
}

void Value::removeAll() const
{
    Table* table = body();
    if (!table) return;
    std::vector<Value> items = std::move(table->items); // destroyed last: they may hold this table's holder
    std::vector<Field> fields = std::move(table->fields);
    table->items.clear();
    table->fields.clear();
    table->buckets.clear();
    // Must be reset together with the fields: count() subtracts it from their number and would
    // wrap below zero.
    table->removed = 0;
}

// Compares with ==, so a table is found by reference and not by equal content.
size_t Value::placeOf(const Value& value) const
{
    size_t place = 0;
    for (const Value& item : list()) {
        ++place;
        if (item == value) return place;
    }
    return 0;
}

size_t Value::length() const
{
    Table* table = body();
    return table ? table->items.size() : 0;
}

size_t Value::count() const
{
    Table* table = body();
    if (!table) return 0;
    size_t holes = 0;
    for (const Value& item : table->items) holes += !item.exists();
    // Three items with one hole and four fields with one removed give 3 - 1 + 4 - 1 = 5.
    return table->items.size() - holes + table->fields.size() - table->removed;
}

Value::List Value::list() const
{
    return List(*this);
}

Value::Fields Value::fields() const
{
    return Fields(*this);
}

const Value Value::List::Iterator::operator*() const
{
    Table* table = table_->body();
    // The loop's body may have shortened the list since the last test, so the place is checked
    // again.
    return place_ < table->items.size() ? table->items[place_] : Value();
}

// Ignores the other iterator and asks the table for its present length, so the loop stays in
// bounds when the list changes.
bool Value::List::Iterator::operator!=(const Iterator&) const
{
    Table* table = table_->body();
    return table && place_ < table->items.size();
}

Value::Field Value::Fields::Iterator::operator*() const
{
    Table* table = table_->body();
    size_t items = table->items.size();
    // One place counts through both stores: with 3 items, place 4 is fields[1].
    if (place_ < items) return {Value(place_ + 1), table->items[place_]};
    return table->fields[place_ - items];
}

// Does the skipping of holes and removed fields by moving this iterator, so it must run before
// each dereference, as a range-based for does.
bool Value::Fields::Iterator::operator!=(const Iterator&)
{
    Table* table = table_->body();
    if (!table) return false;
    size_t items = table->items.size();
    while (place_ < items && !table->items[place_].exists()) ++place_;
    while (place_ >= items && place_ - items < table->fields.size() &&
           !table->fields[place_ - items].key.exists())
        ++place_;
    return place_ < items + table->fields.size();
}

Value Value::deepCopy() const
{
    std::vector<std::pair<const Table*, Value>> seen;
    return copyInto(seen);
}

Value Value::copyInto(std::vector<std::pair<const Table*, Value>>& seen) const
{
    const Table* source = body();
    if (!source) return *this;
    if (source->holders > 1) // only such a table can be met twice
        for (auto& [table, copy] : seen)
            if (table == source) return copy;
    auto* target = new Table;
    Value copy = adopt(Kind::Table, target);
    // Noted before its contents are copied, so a table that contains itself finds its unfinished
    // copy here instead of recursing without end.
    if (source->holders > 1) seen.emplace_back(source, copy);
    target->items.reserve(source->items.size());
    for (const Value& item : source->items) target->items.push_back(item.copyInto(seen));
    target->fields.reserve(source->fields.size());
    for (const Field& field : source->fields)
        if (field.key.exists()) target->fields.push_back({field.key, field.value.copyInto(seen)});
    // The fields were appended directly and not through Table::set(), so a larger table still
    // needs its lookup built.
    if (target->fields.size() > Table::kLinearMost) target->rehash();
    return copy;
}

bool Value::operator==(const Value& other) const
{
    // Equal bytes mean the same content or the same shared body. Only NAN differs from itself.
    if (std::memcmp(static_cast<const void*>(this), &other, sizeof *this) == 0)
        return !isNumber() || !std::isnan(get<double>());
    if (kind_ != other.kind_) return false;
    // Equal short texts have matched above already, so only two long ones are left to compare.
    if (isText()) return length_ == kLong && other.length_ == kLong && view() == other.view();
    if (isNumber()) return get<double>() == other.get<double>(); // 0 and -0
    // Each conversion from a shared_ptr makes its own box, so two references to one object differ
    // in their bytes.
    if (isObject())
        return static_cast<ObjectBox*>(get<Shared*>())->identity ==
               static_cast<ObjectBox*>(other.get<Shared*>())->identity;
    return false;
}

bool Value::sameAs(const Value& other) const
{
    if (!isTable() || !other.isTable() || *this == other) return *this == other;
    // With equal counts, finding each key of this table in the other also proves that the other
    // has no extra ones.
    if (count() != other.count()) return false;
    for (const auto& [key, value] : fields())
        if (!value.sameAs(other[key])) return false;
    return true;
}
