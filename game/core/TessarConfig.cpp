/*
 * Fills the one shared configuration from XML and builds the login server's address from host,
 * port and model. The platform is read first because it names the login_server_ element to use.
 * useLoginServer replaces the host but keeps the model, so it must follow readConfig, which
 * overwrites the address.
 */
#include "game/core/TessarConfig.h"

#include <pugixml.hpp>

namespace {

std::string addressOf(std::string host, const std::string& port, const std::string& model) {
  if (!host.starts_with("http")) host = "http://" + host;
  // An empty port or "0" is left out, for a place that brings its own port or needs none.
  if (!port.empty() && port != "0") host += ":" + port;
  return host + "/" + model;
}

}  // namespace

TessarConfig& tessarConfig() {
  static TessarConfig config;
  return config;
}

bool readConfig(std::string_view xml) {
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  pugi::xml_node root = document.document_element();
  auto text = [&](const char* name) { return std::string(root.child(name).text().get()); };
  TessarConfig& config = tessarConfig();
  // Clears what an earlier read left. XML that doesn't parse has returned before this and leaves
  // the old values.
  config = {};
  config.platform = text("isOpenPlatform");
  pugi::xml_node server = root.child(("login_server_" + config.platform).c_str());
  auto part = [&](const char* name) { return std::string(server.attribute(name).value()); };
  config.loginServer = addressOf(part("host"), part("port"), part("model"));
  config.platformVersion = text("platform_version");
  config.commonVersion = text("common_version");
  config.isSmallPackage = text("is30m") == "true";
  config.imageUrl = text("localImgUrl");
  config.domainUrl = text("localDomainUrl");
  config.vipPage = root.child("vipURL").child("vipPtURL").text().get();
  config.vipYearPage = root.child("vipURL").child("vipYearURL").text().get();
  config.signingSalt = text("signingSalt");
  const pugi::xml_node test = root.child("userLoginTest");
  config.test = {.openId = test.attribute("openId").value(),
                 .openKey = test.attribute("openKey").value(),
                 .pf = test.attribute("pf").value()};
  // False when the platform has no server element, though the other fields are filled by then.
  return bool(server);
}

void useLoginServer(std::string_view place) {
  std::string& address = tessarConfig().loginServer;
  address = addressOf(std::string(place), "", address.substr(address.rfind('/') + 1));
}
