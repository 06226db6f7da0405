/*
 * Builds each line of the scenes table into a frame and puts it into a pack. addRoads() first
 * joins the chapters of the game with the positions of their points, and addScenes() then looks up
 * the road by the file name of the scene's picture. The land's drawing, the road and the line
 * itself go through landscape(), whose result is filled with the season's values.
 */
#include "tools/paint/Scenery.h"

#include <algorithm>
#include <stdexcept>

#include "tools/paint/Land.h"

namespace {

using Roads = std::map<std::string, std::vector<Spot>>;  // by the map's file name

// Does nothing unless both tables exist. Chapters that share a map overwrite each other's road, so
// the last one read stays.
void addRoads(Roads& roads, const std::filesystem::path& chapters, const std::filesystem::path& nodes) {
  if (!exists(chapters) || !exists(nodes)) return;
  std::map<std::string, std::string> positions;
  for (const Row& node : readRows(nodes)) positions[node["pointId"]] = node["position"];
  for (const Row& chapter : readRows(chapters)) {
    // The added comma ends the last point like the others. With 3 at "12,40" and 5 at "80,60",
    // "3,5" becomes "12,40 80,60 ", which spots() reads as two places. A point without a position
    // adds just a space and is passed over.
    std::string points = chapter["allPoint"] + ',', way;
    for (std::size_t comma; (comma = points.find(',')) != std::string::npos; points.erase(0, comma + 1))
      way += positions[points.substr(0, comma)] + ' ';
    roads[chapter["mapRes"]] = spots(way);
  }
}

}  // namespace

void addScenes(Packs& packs, const Drawings& drawings, const std::filesystem::path& table,
               const std::filesystem::path& gameTables) {
  Roads roads;
  addRoads(roads, gameTables / "storylineChapter.tsv", gameTables / "storylineNode.tsv");
  addRoads(roads, gameTables / "challengeChapter.tsv", gameTables / "challengeNode.tsv");
  for (const Row& scene : readRows(table)) try {
      const std::filesystem::path picture = scene["picture"];
      const std::string& ground = scene["ground"];
      const Drawing land = ground.starts_with('#') ? Drawing() : drawings.read("scenes/" + ground);
      Values season = readValues(scene["with"]);
      // insert() keeps names that are already there, so the scene's values beat the land's
      // defaults.
      season.insert(land.defaults.begin(), land.defaults.end());
      // A picture that no chapter names gets an empty road here.
      const Drawing drawing{landscape(scene, roads[picture.filename()], land.svg),
                            scene.number("width"),
                            scene.number("height"),
                            {}};
      const Frame frame{frameName(picture.filename(), 0), drawings.document(drawing, season), drawing.width,
                        drawing.height};
      // A picture with an extension is a file of its own, any other a part of the pack it lies in.
      packs[picture.has_extension() ? picture : picture.parent_path()].frames.push_back(frame);
    } catch (const std::exception& error) {
      throw std::runtime_error(scene.where() + ", " + scene["picture"] + ": " + error.what());
    }
}
