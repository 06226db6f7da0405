#pragma once

// Where every player begins the storyline. The client fights there by itself, without a line-up.
namespace FirstStronghold {
enum { Map = 301, Point = 20001 };
}
