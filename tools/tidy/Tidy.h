#pragma once

#include <string>

class Value;

/// Keeps layout files in one form: header completed from the nodes, a node a paragraph, children indented.
namespace Tidy {

/// The header's name, sheets and button list as the nodes have them.
void completeHeader(const Value& layout, const std::string& name);
std::string write(const Value& layout);
/// Rewrites the file. False, with a message, when it is no layout.
bool file(const std::string& path);

} // namespace Tidy
