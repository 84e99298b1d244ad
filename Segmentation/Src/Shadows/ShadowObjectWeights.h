#pragma once

#include "Shadows/Context/ShadowSearchContextCreator.h"

namespace Velmora {

// How firmly the objects of the context belong to the page: by the text in them, and by where they lie. What is beyond
// the edge of the sheet, beside another page's text or under handwriting belongs to it less.
CShadowObjectWeights WeighShadowContextObjects(const CPagePtr& page, const CShadowContextObjects& objects);

}
