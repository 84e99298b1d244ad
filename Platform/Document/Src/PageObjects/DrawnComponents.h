#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Finds what is drawn on a page whose other objects and images are there.
void AddDrawnComponents(CPageContent& content);

}
