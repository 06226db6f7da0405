/*
 * Reads a table of layers into clips and paints each clip frame by frame into its pack. A line
 * that names a pack opens a clip, and lines without one add layers to the clip before them. For
 * each frame every layer's copies work out their own progress, take a pose from the moves and are
 * written as SVG groups. Light and ordinary layers go into separate documents of the same frame.
 */
#include "tools/paint/Effects.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "tools/paint/Moves.h"

namespace {

// Places from -0.5 to 0.5 that look thrown and yet lie evenly; the first is in the middle.
double scatter(int number, double step) {
  // Only the fraction counts: with a step of 0.618034, number 0 gives 0, number 1 gives -0.381966
  // and number 2 gives 0.236068.
  const double place = 0.5 + number * step;
  return place - std::floor(place) - 0.5;
}

// One of a layer's copies: where it is, and when its move takes place.
class Copy {
 public:
  Copy(const Row& layer, int number, int count) {
    double width = 0, height = 0;
    // The spread is the full extent: "40,20" throws copies up to 20 to either side and 10 up or
    // down.
    if (!layer["spread"].empty()) std::sscanf(layer["spread"].c_str(), "%lf,%lf", &width, &height);
    place = double(number) / count;
    // The two directions use different steps, or the copies would line up on a diagonal.
    x = layer.number("x", 0) + scatter(number, 0.618034) * width;
    y = layer.number("y", 0) + scatter(number, 0.754878) * height;

    const double from = layer.number("from", 0), to = layer.number("to", 1);
    loops = layer["span"] == "loop";
    span = loops ? 1 : layer.number("span", to - from);
    // Looping copies are spread evenly over the round: the second of four starts at -0.25 and so
    // is a quarter through at time 0. Others share the time between from and to: three copies with
    // span 0.4 between 0 and 1 start at 0, 0.3 and 0.6, and the last ends exactly at 1. Without a
    // span they all start together.
    start =
        loops ? -double(number) / count : from + (count > 1 ? number * (to - from - span) / (count - 1) : 0);
  }

  // How far its move is when the clip is at a time from 0 to 1; nothing while it cannot be seen.
  std::optional<double> progress(double time) const {
    const double done = (time - start) / span;
    if (loops) return done - std::floor(done);
    // The small tolerance keeps the first and last moments from vanishing through rounding.
    if (done < -1e-9 || done > 1 + 1e-9) return {};
    return done;
  }

  double x, y;
  double place;  // among the copies, from 0 to 1

 private:
  double start, span;
  bool loops;
};

// The row is only pointed to, so the table must outlive its layers.
struct Layer {
  const Row* row;
  std::vector<Copy> copies;

  bool isLight() const { return (*row)["drawing"].starts_with("lit-"); }
};

struct Clip {
  std::string pack, part;
  int frames = 0, scale = 2;
  double width = 0, height = 0;
  std::vector<Layer> layers;

  bool shines() const { return std::ranges::any_of(layers, &Layer::isLight); }
};

// Drawings of light add up where they meet, as sparks do.
void paintLayer(std::ostream& out, const Layer& layer, const std::string& drawing, Values values, double time,
                const Moves& moves) {
  const char* blending = layer.isLight() ? " style=\"mix-blend-mode:screen\"" : "";
  for (const Copy& copy : layer.copies) {
    const auto progress = copy.progress(time);
    if (!progress) continue;
    Values pose = moves.pose((*layer.row)["move"], *progress);
    const double size = layer.row->number("size", 1) * std::stod(pose["size"]);
    values["time"] = shortNumber(*progress);
    values["place"] = shortNumber(copy.place);
    out << "<g transform=\"translate(" << copy.x + std::stod(pose["x"]) << ' '
        << copy.y + std::stod(pose["y"]) << ") rotate("
        << std::stod(pose["turn"]) + layer.row->number("turn", 0) << ") scale(" << size << ")\" opacity=\""
        << pose["sight"] << "\"" << blending << ">" << fill(drawing, values) << "</g>";
  }
}

// All layers of one kind, those of light or the others, at a time from 0 to 1; nothing when there are none.
std::string paintLayers(const Clip& clip, bool light, double time, const Drawings& drawings,
                        const Moves& moves) {
  std::ostringstream svg;
  // The origin moves to the middle of the clip, so layers and copies are placed relative to it. A
  // clip with any light has both of its pictures masked.
  svg << (clip.shines() ? "<g mask=\"url(#fading)\">" : "<g>") << "<g transform=\"translate("
      << clip.width / 2 << ' ' << clip.height / 2 << ")\">";
  // Remembers the length so far, to tell later whether any copy was visible.
  const auto empty = svg.tellp();
  for (std::size_t k = 0; k < clip.layers.size(); ++k) {
    const Layer& layer = clip.layers[k];
    if (layer.isLight() != light) continue;
    Values values = readValues((*layer.row)["with"]);
    // The number counts layers of both kinds, so no two layers of a clip share one.
    values["layer"] = std::to_string(k);
    paintLayer(svg, layer, drawings.shared((*layer.row)["drawing"]), values, time, moves);
  }
  // Light may be absent from a frame, but the ordinary picture is returned even when empty.
  if (light && svg.tellp() == empty) return "";
  svg << "</g></g>";
  return drawings.document({svg.str(), clip.width, clip.height, {}},
                           {{"width", shortNumber(clip.width)}, {"height", shortNumber(clip.height)}});
}

void addClip(Packs& packs, const Drawings& drawings, const Moves& moves, const Clip& clip) {
  // Several clips may add frames to one pack; the scale of the last holds.
  Pack& pack = packs[clip.pack];
  pack.scale = clip.scale;
  for (int i = 0; i < clip.frames; ++i) {
    // Five frames fall on 0, 0.25, 0.5, 0.75 and 1; a single frame falls on 0.
    const double time = double(i) / std::max(1, clip.frames - 1);
    pack.frames.push_back({frameName(clip.part, i), paintLayers(clip, false, time, drawings, moves),
                           clip.width, clip.height, paintLayers(clip, true, time, drawings, moves)});
  }
}

}  // namespace

void addEffects(Packs& packs, const Drawings& drawings, const std::filesystem::path& folder) {
  const Moves moves(folder / "moves.tsv");
  const auto rows = readRows(folder / "effects.tsv");
  std::vector<Clip> clips;
  for (const Row& row : rows) try {
      if (!row["pack"].empty())
        clips.push_back({row["pack"],
                         row["part"],
                         int(row.number("frames")),
                         int(row.number("scale", 2)),
                         row.number("width"),
                         row.number("height"),
                         {}});
      Layer layer{&row, {}};
      const int count = int(row.number("copies", 1));
      for (int i = 0; i < count; ++i) layer.copies.emplace_back(row, i, count);
      // Without a clip the index wraps to a huge number and at() throws, so a layer before the
      // first pack is reported with its line.
      clips.at(clips.size() - 1).layers.push_back(std::move(layer));
    } catch (const std::exception& error) {
      throw std::runtime_error(row.where() + ": " + error.what());
    }
  // Painting waits until the table is read, as a clip is complete only when its last layer is in.
  for (const Clip& clip : clips) try {
      addClip(packs, drawings, moves, clip);
    } catch (const std::exception& error) {
      throw std::runtime_error(clip.pack + ", " + clip.part + ": " + error.what());
    }
}
