/*
 * Delivers first what TCP has brought, then the HTTP answers.
 */
#include "engine/platform/Network.h"

void deliverTcp();
void deliverHttp();

void deliverNetwork() {
  deliverTcp();
  deliverHttp();
}
