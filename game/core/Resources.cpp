#include "game/core/Resources.h"

#include <deque>
#include <map>
#include <pugixml.hpp>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/scene/Stage.h"

namespace {

constexpr int TRIES = 5;
constexpr size_t UNKNOWN_WEIGHT = 5000;
constexpr float ART_SCALE = 2;     // our own pictures are painted at twice their logical size
constexpr int64_t READING_MS = 8;  // of each step, at most

struct Entry {
  Resource row;
  bool loaded = false;
  size_t bytes = 0;
  std::string data;  // of texts and raw bytes
  Picture picture;
  std::shared_ptr<const Atlas> pack;
  std::weak_ptr<Texture> drawn;  // of a pack: there as long as anybody shows a part of it
};

struct Request {
  std::vector<std::string> names;
  Callback<const std::vector<std::string>&> loaded;
};

struct Job {
  std::string name;
  int tries = 0;
  bool asked = false;  // of a server, whose answer is awaited
};

std::map<std::string, Entry, std::less<>> entries;
std::vector<Request> requests;
std::deque<Job> queue;
std::map<std::string, bool, std::less<>> failed;  // since the last request for it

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

bool take(Entry& entry, std::string bytes) {
  entry.bytes = bytes.size();
  if (entry.row.type == ResourceType::Img) {
    entry.picture = Picture(Texture::decode(bytes, isRemote(entry.row) ? 1 : ART_SCALE));
    return bool(entry.picture);
  }
  entry.data = std::move(bytes);
  return true;
}

std::shared_ptr<Texture> readTexture(Entry& entry) {
  if (auto drawn = entry.drawn.lock()) return drawn;
  auto png = readFile(entry.row.source + ".png");
  if (!png) return nullptr;
  entry.bytes = png->size();
  auto texture = Texture::decode(*png);
  entry.drawn = texture;
  return texture;
}

bool readPack(Entry& entry) {
  auto xml = readFile(entry.row.source + ".xml");
  auto texture = readTexture(entry);
  if (!xml || !texture) return false;
  entry.pack = Atlas::read(*xml, texture, readFile(entry.row.source + "Base.xml").value_or(""));
  return entry.pack != nullptr;
}

bool readNow(Entry& entry) {
  if (entry.row.type == ResourceType::Pack) return readPack(entry);
  auto bytes = readFile(entry.row.source);
  return bytes && take(entry, std::move(*bytes));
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

void finish(bool good) {
  Job& job = queue.front();
  Entry* entry = find(job.name);
  job.asked = false;
  if (!good && ++job.tries < TRIES) return;
  if (entry) entry->loaded = good;
  if (!good) {
    trace("cannot be loaded: " + job.name);
    failed[job.name] = true;
  }
  queue.pop_front();
  answerRequests();
}

void askServer(Entry& entry) {
  queue.front().asked = true;
  httpGet(stage(), entry.row.source, [name = entry.row.name](const HttpAnswer& answer) {
    Entry* asked = find(name);
    finish(asked && answer.good() && take(*asked, answer.body));
  });
}

void work() {
  using std::chrono::steady_clock;
  auto start = steady_clock::now();
  while (!queue.empty() && !queue.front().asked && steady_clock::now() - start < milliseconds(READING_MS)) {
    Entry* entry = find(queue.front().name);
    if (entry && isRemote(entry->row)) {
      askServer(*entry);
    } else {
      finish(entry && readNow(*entry));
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
    std::string groups = row.attribute("relateList").value();
    for (size_t from = 0; from < groups.size();) {
      size_t comma = std::min(groups.find(',', from), groups.size());
      resource.groups.push_back(groups.substr(from, comma - from));
      from = comma + 1;
    }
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
    queue.push_back({name});
  }
  requests.push_back({names, {owner, std::move(loaded)}});
  answerRequests();
}

float loadProgress(const std::vector<std::string>& names) {
  size_t done = 0, all = 0;
  for (const std::string& name : names) {
    const Entry* entry = find(name);
    if (!entry) continue;
    size_t weight = entry->loaded ? entry->bytes : std::max(entry->row.weight, UNKNOWN_WEIGHT);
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
    known->loaded = readPack(*known);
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
