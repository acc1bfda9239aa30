#pragma once

#include "art/Maker.h"
#include "art/pictures/Picture.h"
#include "engine/core/Value.h"

#include <map>
#include <set>

/// All pictures and fonts that the game names: in layouts, and in the art tables for what only code names.
///
/// An art table `art/<pack>.json` has a line for each picture, with names relative to the pack:
///
///     {
///         "colours": "winter",
///         "pictures": {
///             "textures/exit/title.png": {"role": "title", "size": [420, 90], "words": "LEAVING?"},
///         }
///     }
///
/// "chest_{1..6}.png" stands for six pictures, and "{}" in a text of its line for the number of each.
/// A drawing `art/<pack>/textures/exit/title.svg` takes the picture's place. What lies in a folder below
/// `textures` belongs to the sheet named after that folder; anything else is a file of its own.
class Gallery {
public:
    explicit Gallery(const Workshop& workshop);

    const std::map<std::string, Picture>& pictures() const { return pictures_; }
    /// Each font with the largest size it is used in; 0 when only code names it.
    const std::map<std::string, double>& fonts() const { return fonts_; }

private:
    void readLayout(const Value& layout);
    void readNode(const Value& node, const std::string& layout);
    void readTable(const std::string& pack, const Value& table);
    void readLine(const std::string& name, const std::string& number, const Value& line);
    static void readParts(Picture& picture, const Value& parts);
    void readDrawing(const std::string& file);
    void use(const Value& node, const Value& image, bool isFrame, const std::string& layout,
             Picture::State state = Picture::State::Normal);
    void fillEmptySheets();
    std::string sheetOf(const std::string& frame) const;

    const Workshop& workshop_;
    std::map<std::string, Picture> pictures_;
    std::map<std::string, double> fonts_;
    std::set<std::string> sheets_;    // of the layout being read
    std::set<std::string> allSheets_; // that any layout names
};
