#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Owner.h"
#include "engine/render/Texture.h"

// What the game loads while it runs, by name: pictures, packs of pictures, texts and raw bytes. Data only,
// never code. Files are read between two steps, one after the other, so that a loading view goes on moving.

enum class ResourceType {
  Img,   // one picture
  Pack,  // an atlas: <source>.xml and <source>.png, and the nine-slice grids of <source>Base.xml if there are
         // any
  Txt,
  Bin
};

struct Resource {
  std::string name;
  ResourceType type = ResourceType::Txt;
  std::string source;               // a file of the game, or an address
  std::vector<std::string> groups;  // that it is loaded with
  size_t weight = 0;                // its size in bytes, as far as known
};

// Of the web. Anything else is looked for among the game's files, so whoever has a source from outside asks.
bool isAddress(std::string_view source);

// The first registration of a name wins, others add their groups. Each gives the name back for load().
std::string addResource(Resource resource);
std::string layout(const std::string& name);                        // ui/<name>.xml
std::string pack(const std::string& name);                          // uiRes/<name>.xml and <name>.png
std::string img(const std::string& name, const std::string& file);  // one picture

bool readResourceList(std::string_view xml);  // a list of registrations, such as assetUI.xml
std::vector<std::string> resourcesOfGroup(std::string_view group);

// Tells when all names are there, which may be before it returns. A file that fails is tried four times more;
// then `loaded` hears which names are missing, and the next load tries them again.
using Loaded = std::function<void(const std::vector<std::string>& missing)>;
void load(const Owner& owner, const std::vector<std::string>& names, Loaded loaded);
float loadProgress(const std::vector<std::string>& names);  // 0 to 1, by bytes
bool isLoaded(std::string_view name);

// One large picture, which takes memory only as long as somebody draws it. Nothing, when it cannot be loaded.
void borrowPicture(const Owner& owner, const std::string& name, std::function<void(const Picture&)> taken);

// What was loaded. Nothing, and a line in the trace, for what was not.
std::string_view textOf(std::string_view name);
Picture pictureOf(std::string_view name);
std::shared_ptr<const Atlas> packOf(std::string_view name);

// Lets go of them, but for those that somebody waits for. Whoever still draws a picture keeps its share, and
// a pack that is still drawn is quickly there again.
void release(const std::vector<std::string>& names);
