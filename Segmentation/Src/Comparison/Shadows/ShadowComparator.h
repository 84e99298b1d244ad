#pragma once

#include "Comparison/InstancesComparatorBase.h"
#include "Comparison/Shadows/CutPictures.h"
#include "Comparison/Shadows/TextJudge.h"

namespace Velmora {

// Was it right to cut the shadows off? It was if what the other reading has found there looks like noise, a dark border
// or the next page, and if the rest has the size of the sheet; it wasn't if that looks like text, tables or pictures.
class CDocumentModelInstancesComparatorByShadow final : public CInstancesComparatorBase {
public:
    // The page size is in points, 0 by 0 if unknown.
    CDocumentModelInstancesComparatorByShadow(const CDocumentModelContext& context, Vtl::CSize pageSize);

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int scoreCut(const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const;
    int scorePageSize(const CShadowCut& cut) const;
    int scoreDroppedBlock(const CShadowCut& cut, const CFoundBlock& block, const CFoundBlocks& blocks) const;
    int scoreDroppedText(const CShadowCut& cut, const CFoundTextBlock& text, const CFoundBlocks& blocks) const;
    int scoreCutBlock(const CShadowCut& cut, const CFoundBlock& block, const Image::IRegion& dropped) const;

    const Vtl::CSize pageSize;
    const CTextJudge textJudge;
    const CCutPicturesJudge picturesJudge;
};

}
