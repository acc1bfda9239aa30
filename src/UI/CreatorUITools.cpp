/*
 * Turns a layout's path into nodes. Both forms of createUi() end in the one that takes an owner:
 * it gets the table from layout(), which caches it, loads the sheets named in the header, builds
 * the root nodes and lets the builder finish with the controllers.
 */
#include "src/UI/CreatorUITools.h"

#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "src/Common/DataFile.h"
#include "src/UI/NodeBuilder.h"

Value CreatorUITools::layout(std::string_view path)
{
    Value known = layouts_[path];
    if (known.exists()) return known;
    Value fresh = dataFile::read("layout", path);
    if (fresh.exists() && !fresh[1].isTable()) {
        logs::warn("layout " + std::string(path) + ": it has no header");
        fresh = {};
    }
    // A failure is cached as an empty table, so later calls neither read nor warn again until
    // forgetAll().
    if (!fresh.exists()) fresh = Value::table(); // told once
    layouts_.set(path, fresh);
    return fresh;
}

bool CreatorUITools::hasLayout(std::string_view path) const
{
    return dataFile::exists(path);
}

std::vector<std::string> CreatorUITools::buttonList(std::string_view path)
{
    std::vector<std::string> paths;
    for (const Value& entry : layout(path)[1]["buttonList"].list()) paths.push_back(entry["path"].text());
    return paths;
}

std::shared_ptr<Node> CreatorUITools::createUi(std::string_view path)
{
    auto container = std::make_shared<Node>();
    container->setName(path.substr(path.rfind('/') + 1));
    createUi(path, *container);
    return container;
}

bool CreatorUITools::createUi(std::string_view path, Node& owner)
{
    Value table = layout(path);
    // An empty table from a failed read ends here, as does a header without nodes.
    if (table.length() < 2) return false;
    for (const Value& sheet : table[1]["plist"].list()) Sheets::load(sheet.text());
    NodeBuilder builder(path);
    // Entries count from 1 and the first is the header, so the nodes start at 2.
    for (size_t i = 2; i <= table.length(); ++i) owner.add(builder.build(table[static_cast<double>(i)]));
    // Controllers come last, when all root nodes are in the owner.
    builder.finish(owner, table[1]["controllerList"]);
    return true;
}
