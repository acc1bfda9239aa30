/*
 * Reads layouts and art tables from JSON files and splits names into words. eachLayout and
 * eachTable list a folder, parse the matching files and pass each one to the callback; eachNode
 * walks the tree of one layout. A parse error throws and ends the whole run. hasWord and hasAny
 * expect the underscore form that wordsOf makes.
 */
#include "art/Sources.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <cctype>
#include <stdexcept>

namespace {

Value readJson(const std::string& path)
{
    json::Parsed parsed = json::parseRelaxed(Files::readPath(path).value_or(""));
    if (!parsed.error.empty()) throw std::runtime_error(path + ": " + parsed.error);
    return parsed.value;
}

// Calls a node before its children. An entry without a type is skipped along with all below it.
void walk(const Value& nodes, const std::function<void(const Value&)>& call)
{
    for (const Value& node : nodes.list()) {
        if (!node.has("type")) continue; // a layout's header
        call(node);
        walk(node["children"], call);
        walk(node["pageView"]["children"], call);
    }
}

} // namespace

namespace sources {

void eachLayout(const Workshop& workshop, const std::function<void(const Value&)>& call)
{
    // The file must lie directly in a "ui" folder below another one: "pack/ui/main.json" counts,
    // "pack/ui/old/main.json" does not.
    for (const std::string& file : Files::listPath(workshop.res))
        if (file.ends_with(".json") && file.substr(0, file.rfind('/')).ends_with("/ui"))
            call(readJson(workshop.res + "/" + file));
}

void eachNode(const Value& layout, const std::function<void(const Value&)>& call)
{
    walk(layout, call);
}

void eachTable(const Workshop& workshop, const std::function<void(const std::string&, const Value&)>& call)
{
    for (const std::string& file : Files::listPath(workshop.art))
        if (file.ends_with(".json"))
            call(file.substr(0, file.size() - 5), readJson(workshop.art + "/" + file));
}

std::string wordsOf(const std::string& name)
{
    std::string words = "_";
    bool wasLower = false;
    // A capital starts a word only after a small letter, so "HTMLView" gives "_htmlview_". Digits
    // only separate: "icon2big" gives "_icon_big_".
    for (char c : name) {
        bool isLetter = std::isalpha(static_cast<unsigned char>(c));
        if ((!isLetter || (std::isupper(static_cast<unsigned char>(c)) && wasLower)) && words.back() != '_')
            words += '_';
        if (isLetter) words += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        wasLower = std::islower(static_cast<unsigned char>(c));
    }
    return words.back() == '_' ? words : words + '_';
}

bool hasWord(const std::string& words, const std::string& word)
{
    // The underscores allow whole words only: "btn" is not found in "_btns_".
    return words.find("_" + word + "_") != std::string::npos;
}

bool hasAny(const std::string& words, const std::string& some)
{
    for (const std::string& word : split(some, ' '))
        if (hasWord(words, word)) return true;
    return false;
}

} // namespace sources
