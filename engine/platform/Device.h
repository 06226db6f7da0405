#pragma once

#include <memory>
#include <string>

// What the phone or desktop under the program offers.
class Device {
 public:
  virtual ~Device() = default;
  virtual bool openAddress(const std::string& url) = 0;  // a page in the user's browser: http and https only
  virtual void keepAwake(bool awake) = 0;
  virtual bool hasMouse() const = 0;
  virtual void leave() = 0;  // ends the program after this step
  virtual bool leaving() const = 0;
};

Device& device();
void useDevice(std::unique_ptr<Device> other);  // for tests, and for other platforms; null: the desktop again
