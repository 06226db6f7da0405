#include "game/core/Resources.h"

#include <deque>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/render/TextureReader.h"
#include "engine/scene/Stage.h"
#include "game/core/Split.h"

namespace {

constexpr int TRIES = 5;
constexpr size_t UNKNOWN_WEIGHT = 5000;
constexpr float ART_SCALE = 2;         // our own pictures are painted at twice their logical size
constexpr milliseconds READING = 8ms;  // of each step, at most

struct Entry {
  Resource row;
  bool loaded = false;
  size_t bytes = 0;
  std::string data;  // of texts and raw bytes
  Picture picture;
  std::shared_ptr<const Atlas> pack;
  std::weak_ptr<Texture> drawn;  // there as long as anybody shows it, or a part of it
};

struct Request {
  std::vector<std::string> names;
  Callback<const std::vector<std::string>&> loaded;
};

struct Job {
  std::string name;
  int tries = 0;
  bool asked = false;                    // of a server, whose answer is awaited
  std::optional<TextureReader> picture;  // that is being read
};

std::map<std::string, Entry, std::less<>> entries;
std::vector<Request> requests;
std::deque<Job> queue;
std::set<std::string> failed;  // since the last request for it

Entry* find(std::string_view name) {
  auto known = entries.find(name);
  return known == entries.end() ? nullptr : &known->second;
}

const Entry* loadedEntry(std::string_view name) {
  const Entry* entry = find(name);
  if (entry && entry->loaded) return entry;
  trace("not loaded: " + std::string(name));
  return nullptr;
}

bool isRemote(const Resource& row) { return row.source.starts_with("http"); }

// The file that counts: a pack's description is small.
std::string mainFile(const Resource& row) {
  return row.type == ResourceType::Pack ? row.source + ".png" : row.source;
}

size_t sizeOf(const Resource& row) {
  auto file = isRemote(row) ? std::nullopt : findFile(mainFile(row));
  std::error_code unknown;
  auto size = file ? std::filesystem::file_size(*file, unknown) : 0;
  return unknown ? 0 : size;
}

// For a pack whose picture is there already.
bool readDescription(Entry& entry) {
  auto xml = readFile(entry.row.source + ".xml");
  if (!xml) return false;
  entry.pack = Atlas::read(*xml, entry.drawn.lock(), readFile(entry.row.source + "Base.xml").value_or(""));
  return entry.pack != nullptr;
}

bool show(Entry& entry, std::shared_ptr<Texture> texture) {
  if (!texture) return false;
  entry.drawn = texture;
  if (entry.row.type == ResourceType::Pack) return readDescription(entry);
  entry.picture = Picture(std::move(texture));
  return true;
}

// Tells every request whose names have all been loaded or given up.
void answerRequests() {
  for (size_t i = 0; i < requests.size();) {
    auto pending = [](const std::string& name) { return !isLoaded(name) && !failed.contains(name); };
    if (std::any_of(requests[i].names.begin(), requests[i].names.end(), pending)) {
      ++i;
      continue;
    }
    Request done = std::move(requests[i]);
    requests.erase(requests.begin() + static_cast<std::ptrdiff_t>(i));
    std::erase_if(done.names, [](const std::string& name) { return isLoaded(name); });
    done.loaded(done.names);
    i = 0;  // it may have asked for more
  }
}

// The first job of the queue: tried again, or over.
void finish(bool good) {
  Job& job = queue.front();
  Entry* entry = find(job.name);
  if (!good && ++job.tries < TRIES) return;
  if (entry) entry->loaded = good;
  if (!good) {
    trace("cannot be loaded: " + job.name);
    failed.insert(job.name);
  }
  queue.pop_front();
  answerRequests();
}

void take(Entry& entry, std::string bytes) {
  entry.bytes = bytes.size();
  if (entry.row.type == ResourceType::Txt || entry.row.type == ResourceType::Bin) {
    entry.data = std::move(bytes);
    return finish(true);
  }
  queue.front().picture.emplace(std::move(bytes), isRemote(entry.row) ? 1 : ART_SCALE);
}

void askServer(const Resource& row) {
  queue.front().asked = true;
  httpGet(stage(), row.source, [name = row.name](const HttpAnswer& answer) {
    queue.front().asked = false;
    if (!answer.good()) return finish(false);
    take(*find(name), answer.body);
  });
}

void begin(Entry* entry) {
  if (!entry) return finish(false);
  if (isRemote(entry->row)) return askServer(entry->row);
  if (entry->row.type == ResourceType::Pack && !entry->drawn.expired())
    return finish(readDescription(*entry));
  auto bytes = readFile(mainFile(entry->row));
  if (!bytes) return finish(false);
  take(*entry, std::move(*bytes));
}

void work() {
  auto enough = std::chrono::steady_clock::now() + READING;
  while (!queue.empty() && !queue.front().asked && std::chrono::steady_clock::now() < enough) {
    Job& job = queue.front();
    Entry* entry = find(job.name);
    if (!job.picture) {
      begin(entry);
    } else if (job.picture->workUntil(enough)) {
      auto texture = job.picture->texture();
      job.picture.reset();
      finish(show(*entry, std::move(texture)));
    }
  }
}

void keepWorking() {
  static std::weak_ptr<const void> worksOn;  // a stage, of which a test has a new one each time
  if (!worksOn.expired()) return;
  worksOn = stage().life();
  queue.clear();
  requests.clear();
  stage().steadyClock().onFrame(stage(), work);
}

}  // namespace

std::string addResource(Resource resource) {
  std::string name = resource.name;
  entries.emplace(name, Entry{.row = std::move(resource)});
  return name;
}

std::string layout(const std::string& name) {
  return addResource({name, ResourceType::Txt, "ui/" + name + ".xml"});
}
std::string pack(const std::string& name) { return addResource({name, ResourceType::Pack, "uiRes/" + name}); }
std::string img(const std::string& name, const std::string& file) {
  return addResource({name, ResourceType::Img, file});
}

bool readResourceList(std::string_view xml) {
  static const std::map<std::string_view, ResourceType> types = {{"img", ResourceType::Img},
                                                                 {"pack", ResourceType::Pack},
                                                                 {"txt", ResourceType::Txt},
                                                                 {"bin", ResourceType::Bin}};
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  for (pugi::xml_node row : document.document_element().children()) {
    auto type = types.find(row.attribute("type").value());
    if (type == types.end()) {
      trace(std::string("此资源类型不被支持:") + row.attribute("type").value());
      continue;
    }
    Resource resource{row.attribute("name").value(), type->second, row.attribute("src").value()};
    for (std::string_view group : split(row.attribute("relateList").value(), ','))
      resource.groups.emplace_back(group);
    resource.weight = row.attribute("weight").as_uint();
    addResource(std::move(resource));
  }
  return true;
}

std::vector<std::string> resourcesOfGroup(std::string_view group) {
  std::vector<std::string> names;
  for (auto& [name, entry] : entries)
    if (std::find(entry.row.groups.begin(), entry.row.groups.end(), group) != entry.row.groups.end())
      names.push_back(name);
  return names;
}

void load(const Owner& owner, const std::vector<std::string>& names, Loaded loaded) {
  keepWorking();
  for (const std::string& name : names) {
    auto waits = [&](const Job& job) { return job.name == name; };
    if (isLoaded(name) || std::any_of(queue.begin(), queue.end(), waits)) continue;
    failed.erase(name);
    if (Entry* entry = find(name)) entry->bytes = sizeOf(entry->row);
    queue.push_back({.name = name});
  }
  requests.push_back({names, {owner, std::move(loaded)}});
  answerRequests();
}

float loadProgress(const std::vector<std::string>& names) {
  size_t done = 0, all = 0;
  for (const std::string& name : names) {
    const Entry* entry = find(name);
    if (!entry) continue;
    size_t known = std::max(entry->bytes, entry->row.weight), weight = known ? known : UNKNOWN_WEIGHT;
    all += weight;
    if (entry->loaded) done += weight;
  }
  return all ? static_cast<float>(done) / static_cast<float>(all) : 0;
}

bool isLoaded(std::string_view name) {
  const Entry* entry = find(name);
  return entry && entry->loaded;
}

std::string_view textOf(std::string_view name) {
  const Entry* entry = loadedEntry(name);
  return entry ? std::string_view(entry->data) : std::string_view();
}

Picture pictureOf(std::string_view name) {
  const Entry* entry = loadedEntry(name);
  return entry ? entry->picture : Picture();
}

std::shared_ptr<const Atlas> packOf(std::string_view name) {
  // One that was let go of while somebody still draws it needs no more than its description.
  if (Entry* known = find(name); known && !known->loaded && !known->drawn.expired())
    known->loaded = readDescription(*known);
  const Entry* entry = loadedEntry(name);
  return entry ? entry->pack : nullptr;
}

void release(const std::vector<std::string>& names) {
  for (const std::string& name : names) {
    auto awaits = [&](const Request& request) { return std::ranges::count(request.names, name) > 0; };
    Entry* entry = find(name);
    if (!entry || std::ranges::any_of(requests, awaits)) continue;
    entry->loaded = false;
    entry->data.clear();
    entry->picture = {};
    entry->pack.reset();
  }
}
