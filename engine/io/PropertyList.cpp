/*
 * Turns XML property lists into Value trees and back, each way by a recursive function that calls
 * itself for the children. parse() lets pugixml build the document, then reads the first element
 * below plist. The trip is not exact: dates and data come back as strings, and an empty array as a
 * dict.
 */
#include "engine/io/PropertyList.h"

#include "engine/core/Text.h"

#include <pugixml.hpp>

#include <sstream>

namespace propertyList {
namespace {

// The root has depth 0, so 101 levels are read and the next is refused. Each level costs a call on
// the stack.
constexpr int kDeepest = 100;

bool read(const pugi::xml_node& node, Value& value, std::string& error, int depth)
{
    std::string_view kind = node.name();
    if (depth > kDeepest) {
        error = "nested too deep";
        return false;
    }
    if (kind == "true" || kind == "false") {
        value = kind == "true";
    } else if (kind == "string" || kind == "date" || kind == "data") {
        value = node.text().get();
    } else if (kind == "integer" || kind == "real") {
        double number;
        if (!parseNumber(trim(node.text().get()), number)) {
            error = "a number is none";
            return false;
        }
        value = number;
    } else if (kind == "array") {
        value = Value::table();
        for (const pugi::xml_node& child : node.children()) {
            Value item;
            if (!read(child, item, error, depth + 1)) return false;
            value.add(std::move(item));
        }
    } else if (kind == "dict") {
        value = Value::table();
        // Keys and values alternate as siblings, so each round steps twice: in the body to the
        // value, in the loop header to the next key.
        for (pugi::xml_node key = node.first_child(); key; key = key.next_sibling()) {
            std::string name = key.text().get();
            if (std::string_view(key.name()) != "key") {
                error = "a value has no key";
                return false;
            }
            key = key.next_sibling();
            Value field;
            if (!key) {
                error = "key " + name + " has no value";
                return false;
            }
            if (!read(key, field, error, depth + 1)) return false;
            value.set(name, std::move(field));
        }
    } else {
        error = "unknown element " + std::string(kind);
        return false;
    }
    return true;
}

void write(pugi::xml_node parent, const Value& value)
{
    if (value.isTable()) {
        // An empty table goes out as a dict, as does one whose length and count differ, since an
        // array would lose its keys.
        bool isList = value.length() > 0 && value.length() == value.count();
        pugi::xml_node node = parent.append_child(isList ? "array" : "dict");
        for (const auto& [key, field] : value.fields()) {
            if (!isList) node.append_child("key").text().set(key.toText().c_str());
            write(node, field);
        }
    } else if (value.isBoolean()) {
        parent.append_child(value.boolean() ? "true" : "false");
    } else if (value.isNumber()) {
        // 3.0 equals its integer form and is written as an integer; 3.5 doesn't and becomes a
        // real.
        bool isWhole = value.number() == static_cast<double>(value.integer());
        parent.append_child(isWhole ? "integer" : "real").text().set(value.toText().c_str());
    } else {
        parent.append_child("string").text().set(value.text().c_str());
    }
}

} // namespace

Parsed parse(std::string_view text)
{
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_buffer(text.data(), text.size(), pugi::parse_default);
    if (!result) return {{}, format("byte %ld: %s", static_cast<long>(result.offset), result.description())};
    pugi::xml_node root = document.child("plist").first_child();
    Parsed parsed;
    if (!root) return {{}, "it is no property list"};
    // After an error the value may hold what was read up to there, so the error has to be looked
    // at first.
    read(root, parsed.value, parsed.error, 0);
    return parsed;
}

std::string write(const Value& value)
{
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("plist");
    root.append_attribute("version") = "1.0";
    write(root, value);
    std::ostringstream out;
    document.save(out, " ");
    return out.str();
}

} // namespace propertyList
