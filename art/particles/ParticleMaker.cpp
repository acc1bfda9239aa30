/*
 * Queues a job for each wanted particle file; when it runs, it paints the particle's picture and
 * writes the property list beside it. Layouts are read first and art tables second into the same
 * map, so an emitter named in a table replaces the one guessed from the file's name.
 */
#include "art/particles/ParticleMaker.h"
#include "art/Sources.h"
#include "art/particles/Emitters.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/PicturePainter.h"
#include "engine/io/Files.h"

#include <map>
#include <stdexcept>

namespace {

Paper paintPicture(const emitters::Emitter& emitter)
{
    Picture picture;
    // Emitters that have only a motif, such as coins, are painted in the role of an icon.
    picture.role = emitter.role.empty() ? "icon" : emitter.role;
    picture.motif = emitter.motif;
    picture.width = picture.height = emitter.picture;
    picture.tinted = true; // each particle has a colour of its own
    return picturePainter::paint(picture);
}

void write(const emitters::Emitter& emitter, const std::string& path)
{
    // "big_win.plist" gets the picture "big_win_piece.png" in the same folder, and the list names
    // it without the folder.
    std::string picture = path.substr(0, path.rfind('.')) + "_piece.png";
    paintPicture(emitter).save(picture);
    if (!Files::writePath(path, emitters::describe(emitter, picture.substr(picture.rfind('/') + 1))))
        throw std::runtime_error("cannot write " + path);
}

} // namespace

void makeParticles(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    // The pointers lead into the emitters' static list, so they stay valid until the jobs run.
    std::map<std::string, const emitters::Emitter*> files;
    sources::eachLayout(workshop, [&](const Value& layout) {
        sources::eachNode(layout, [&](const Value& node) {
            std::string file = node["particle"]["path"].text();
            if (!file.empty()) files[file] = &emitters::guess(file.substr(file.rfind('/') + 1));
        });
    });
    sources::eachTable(workshop, [&](const std::string& pack, const Value& table) {
        for (const auto& [file, name] : table["particles"].fields())
            files[pack + "/" + file.toText()] = &emitters::find(name.text());
    });
    for (const auto& [file, emitter] : files)
        if (workshop.wants(file))
            workshop.add({file, emitter->name,
                          [emitter = emitter, path = workshop.out + "/" + file] { write(*emitter, path); }});
}
