#pragma once

#include "Platform/Classification/ObjectsLocator.h"

namespace Velmora {

// Tells a chart from text. A sample is two gray images of one size: the picture, whose ink is bright, and a map of its
// words, the brighter the more they look like text.
Vtl::CPtr<const IModel> CreateChartClassifier();

// Finds seals and signatures on a page: large thin connected strokes.
Vtl::CPtr<const IModel> CreateBusinessObjectsLocator();

}
