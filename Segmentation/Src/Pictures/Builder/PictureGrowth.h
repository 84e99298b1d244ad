#pragma once

#include "Pictures/Builder/PictureHypothesis.h"

namespace Velmora {

using CPictureHypotheses = Vtl::CArray<CPictureHypothesis>;

// Finds the seeds of pictures and lets them grow and merge until nothing more is added to any.
CPictureHypotheses GrowPictures(
    const CPictureScene& scene, const CPictureObstacles& obstacles, const CPictureBuilderParams& params);

}
