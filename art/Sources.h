#pragma once

#include "art/Maker.h"
#include "engine/core/Value.h"

#include <functional>
#include <string>

/// What makers read: the packages' layouts, the art tables, and the words in names.
namespace sources {

void eachLayout(const Workshop& workshop, const std::function<void(const Value& layout)>& call);
/// Every node of a layout, those of pages too.
void eachNode(const Value& layout, const std::function<void(const Value& node)>& call);
/// An art table `art/<pack>.json` has a section for each kind of art. Names in it are relative to the pack.
void eachTable(const Workshop& workshop,
               const std::function<void(const std::string& pack, const Value& table)>& call);

/// "btnClose_02" gives "_btn_close_", which has the words "btn" and "close".
std::string wordsOf(const std::string& name);
bool hasWord(const std::string& words, const std::string& word);
/// True when `words` contains any of the space-separated words in `some`.
bool hasAny(const std::string& words, const std::string& some);

} // namespace sources
