#pragma once

#include "PageModels/Turned/TransformedLayoutGenerator.h"

namespace Velmora {

// Reads a part of a page whose lines may be skewed in a way of their own, as those of each page of an open book are:
// deskewed, if it is worth it, and as it stands.
class CSkewedLayoutDocumentModelGenerator final : public CTransformedLayoutGenerator {
public:
    CSkewedLayoutDocumentModelGenerator() : CTransformedLayoutGenerator(/*goodQuality*/ CQuality(682)) {}

private:
    void Prepare() override;
};

}
