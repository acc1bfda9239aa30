/*
 * Turns the table of card sets into jobs: one for the pictures of each set and one for each of two
 * JSON tables. A set pairs a subject with a mood. Its scene rows are worked out first, because
 * they yield both the layers to paint and the table that says where to show them, and the two must
 * agree. The jobs run later, so they hold copies of all they need.
 */
#include "art/cards/CardMaker.h"
#include "art/Sources.h"
#include "art/cards/SetPictures.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/SheetWriter.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <stdexcept>

namespace {

// Decides two things: which sets have their cards in a sheet, and which folder a thumbnail goes
// to.
constexpr int kSetsInLine = 3;

/// A picture of a decoration scene, and what it shows: 0 the scene, 1 to 8 a card, -1 sparkles.
struct SceneLayer {
    std::string path;
    int content;
    Vec2 shownAt;
};

// The colours are hex numbers in one text, parted by blanks, each with one leading character that
// is cut off. The index counts from 0, and at() throws when there are too few.
Tint colourAt(const Value& colours, size_t index)
{
    return tint(
        static_cast<uint32_t>(std::stoul(split(colours.text(), ' ').at(index).substr(1), nullptr, 16)));
}

SetPictures picturesOf(int set, const Value& subject, const Value& mood)
{
    // The order is that of Landscape's fields: the sky gives zenith and horizon, the land far and
    // near.
    SetPictures pictures{set,
                         {subject["land"].text(), mood["disc"].text(), mood["weather"].text(),
                          colourAt(mood["sky"], 0), colourAt(mood["sky"], 1), colourAt(mood["land"], 0),
                          colourAt(mood["land"], 1), colourAt(mood["light"], 0)},
                         "landmarks/" + subject["landmark"].text()};
    // Lists of the table count from 1 and the array from 0. The first field of a card is its
    // motif, the second its title.
    for (int card = 1; card <= SetPictures::kCards; ++card)
        pictures.motifs[card - 1] = subject["cards"][card][1].text();
    return pictures;
}

std::string folderOf(int set)
{
    return format("collection_set/collection_set_%d/nopack/", set);
}

/// The first set's scene comes with the album.
std::string sceneFolderOf(int set)
{
    return set == 1 ? "collection/nopack/" : folderOf(set);
}

/// The entry as the table has it, or else one layer; with whole paths.
Value sceneEntry(int set, int entry, const Value& table)
{
    Value given = table["decorations"][std::to_string(set)][std::to_string(entry)];
    int64_t zorder = table["zorders"][std::to_string(set)][entry].integer(entry);
    // Entry 0 is the scene itself and has no spot; placeOf takes cards from 1.
    Vec2 place = entry == 0 ? Vec2{} : SetPictures::placeOf(entry);
    Value row = given.exists()
                    ? given.deepCopy()
                    : Value{{"path", Value::list({entry == 0 ? "bg.png" : format("item_%d.png", entry)})},
                            {"zorder", Value::list({zorder})},
                            {"pos", Value::list({Value::list({place.x, place.y})})}};
    Value paths = Value::table();
    // The whole paths serve twice: addLayers hands them on as the files to save, and they go into
    // the written table.
    for (const Value& name : row["path"].list()) paths.add(sceneFolderOf(set) + name.text());
    row.set("path", paths);
    row.set("spot", Value::list({place.x, place.y}));
    return row;
}

/// The lowest layer of a background is the scene, the first one of a card its motif.
void addLayers(std::vector<SceneLayer>& layers, int entry, const Value& row)
{
    // For a card the search is skipped and layer 1 stays the main one. For a scene with the
    // z-orders 5, 2, 2 it is layer 2, as an equal one further on does not replace it. The other
    // layers become sparkles.
    int count = static_cast<int>(row["path"].length()), main = 1;
    for (int layer = 2; entry == 0 && layer <= count; ++layer)
        if (row["zorder"][layer].number() < row["zorder"][main].number()) main = layer;
    for (int layer = 1; layer <= count; ++layer) {
        Value at = row["pos"][layer];
        layers.push_back({row["path"][layer].text(),
                          layer == main ? entry : -1,
                          {static_cast<float>(at[1].number()), static_cast<float>(at[2].number())}});
    }
}

/// The cards of the first line come with the pack screens, as sheets.
void saveCards(const SetPictures& set, const std::string& out)
{
    // The pieces are filled for sets 1 to 3 alone; from set 4 on each card is a file of its own
    // and no sheet is written.
    std::string sheet = format("collection_pack/textures/set_%d", set.number);
    std::vector<Piece> pieces;
    for (int card = 1; card <= SetPictures::kCards; ++card)
        if (set.number <= kSetsInLine)
            pieces.emplace_back(sheet + format("/%d.png", card), set.card(card).finished(), true);
        else
            set.card(card).save(out + folderOf(set.number) + format("%d.png", card));
    if (!pieces.empty()) writeSheet(std::move(pieces), out + sheet + ".plist");
}

void addSet(Workshop& workshop, const SetPictures& set, const std::vector<SceneLayer>& layers,
            std::string inputs)
{
    std::string thumbnail = format("collection_icon/collection_icon_line_%d/icon_%d.png",
                                   (set.number - 1) / kSetsInLine + 1, set.number);
    // One job makes all pictures of a set, so it is left out only if neither the thumbnail nor the
    // folder is wanted.
    if (!workshop.wants(thumbnail) && !workshop.wants(folderOf(set.number))) return;
    // The sources of the motifs count as inputs, so a changed motif has the set painted again.
    inputs += motifs::source(set.landmark);
    for (const std::string& motif : set.motifs) inputs += motifs::source(motif);
    // The job goes by the name of the thumbnail, which is saved last, after the cards and layers
    // it stands for.
    workshop.add({thumbnail, inputs, [set, layers, thumbnail, out = workshop.out + "/"] {
                      saveCards(set, out);
                      for (const auto& [path, content, shownAt] : layers)
                          (content < 0    ? set.sparkles()
                           : content == 0 ? set.scene(shownAt)
                                          : set.decoration(content, shownAt))
                              .save(out + path);
                      set.thumbnail().save(out + thumbnail);
                  }});
}

void addTable(Workshop& workshop, const std::string& file, const Value& table)
{
    if (!workshop.wants(file)) return;
    std::string text = json::write(table);
    // The text is both the input and the content, so the file is written again when the table
    // changes. The exception is what makes the job count as failed.
    workshop.add({file, text, [text, path = workshop.out + "/" + file] {
                      if (!Files::writePath(path, text)) throw std::runtime_error("cannot write " + path);
                  }});
}

void addSets(Workshop& workshop, const Value& table)
{
    int subjects = static_cast<int>(table["subjects"].length()),
        moods = static_cast<int>(table["moods"].length());
    Value titles = Value::table(), scenes = Value::table();
    for (int set = 1; set <= subjects * moods; ++set) {
        // Neighbours in the album differ in both subject and mood.
        int place = (set - 1) % subjects, round = (set - 1) / subjects;
        // With 4 subjects and 3 moods, set 6 has place 1 and round 1: subject 2 and mood (1 + 1) %
        // 3 + 1 = 3. Within a subject each round shifts the mood by one, so each pair comes up
        // exactly once.
        Value subject = table["subjects"][place + 1], mood = table["moods"][(place + round) % moods + 1];

        Value cardTitles = Value::table(), scene = Value::table();
        for (const Value& card : subject["cards"].list()) cardTitles.add(card[2]);
        titles.add({{"title", mood["title"].text() + " " + subject["title"].text()}, {"cards", cardTitles}});

        std::vector<SceneLayer> layers;
        for (int entry = 0; entry <= SetPictures::kCards; ++entry) {
            Value row = sceneEntry(set, entry, table);
            addLayers(layers, entry, row);
            scene.add(row);
        }
        // An extra picture for the first set: it is painted with the others but has no row in the
        // scene table.
        if (set == 1) layers.push_back({sceneFolderOf(set) + "decoration0.png", -1, {}});
        scenes.add(scene);
        // The scene is among the inputs because a moved layer needs another margin in its picture.
        addSet(workshop, picturesOf(set, subject, mood), layers,
               json::write(subject) + json::write(mood) + json::write(scene));
    }
    addTable(workshop, "collection_base/titles.json", titles);
    addTable(workshop, "collection/decorations.json", scenes);
}

} // namespace

void makeCards(Workshop& workshop)
{
    // Has to come first, as addSet asks for the sources of the motifs while the jobs are being
    // added.
    motifs::load(workshop.art + "/motifs");
    sources::eachTable(workshop, [&](const std::string& pack, const Value& table) {
        if (pack == "collection_set") addSets(workshop, table);
    });
}
