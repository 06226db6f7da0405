#pragma once

#include <string>
#include <string_view>

// For whoever tries a build out. What is empty stays as players have it.
struct UserLoginTestConfig {
  std::string openId;       // the account that the login panel names
  std::string openKey, pf;  // what the game server hears in place of the platform's words
};

// What this build is and where its servers are: assets/config/config.xml.
struct TessarConfig {
  std::string platform;     // whose accounts: "mine" are our own, otherwise a distribution channel's
  std::string loginServer;  // an address, without a slash at its end
  std::string platformVersion, commonVersion;
  bool isSmallPackage = false;
  std::string imageUrl;  // where pictures that change lie
  std::string domainUrl;
  std::string vipPage, vipYearPage;  // where the platform sells its membership
  std::string signingSalt;           // shared with the login server; never in a trace
  UserLoginTestConfig test;
};
TessarConfig& tessarConfig();

bool readConfig(std::string_view xml);

// Another login server than the configured one, as host:port.
void useLoginServer(std::string_view place);
