#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "Context/DocumentModelContext.h"
#include "Separators/SeparatorsConglomerate.h"
#include "Text/Blocks/AdditionalTextBlock.h"

#include <map>
#include <optional>

namespace Velmora {

// Separators of an area that hang together: as the grid of a table does, or more loosely.
enum TConglomeratesKind {
    CGK_Visible,    // all but white ones; each meets at least two others
    CGK_Ruled,      // the same of black and dotted ones
    CGK_LooseRuled, // of black and dotted ones; each meets another one
    CGK_Count
};
using CConglomerates = Vtl::CArray<CSeparatorsConglomerate>;

// What a pixel of the page may probably belong to; index in CPageContent::ProbabilityImages.
enum TProbableContent { PC_Text, PC_Picture, PC_Table };

// An area whose splits are being judged, with what the judges ask about it for each of them. That is found when it is
// first asked for.
class CJudgedArea {
public:
    // Both are lent.
    CJudgedArea(const CDocumentModelContext& context, const CPageArea& area);

    const CDocumentModelContext& Context;
    const CPageArea& Area;
    const CPageAreaObjectsContainer& Objects;
    const CPageContent& Content;
    // Of the small letters of its usual text, and from the base line to those below; in pixels and above 0.
    const int TextHeight, InterlineGap;

    const CSRect& GetRect() const { return Area.GetRect(); }
    int GetResolution() const { return Content.GetResolution(); }

    const CConglomerates& GetConglomerates(TConglomeratesKind kind) const;
    // Around all objects but white separators and what may be specks. Empty: there are none.
    const CSRect& GetObjectsRect() const;
    // Around all that may be words.
    const CSRect& GetTextRect() const;
    // Around all but separators and bare ink.
    const CSRect& GetContentsRect() const;
    const Vtl::CArray<const CAdditionalTextBlock*>& GetTextBlocks() const;
    // Without lone marks and drawings, specks in photographs, and those that reach out of the area.
    const Vtl::CArray<const CLineFragment*>& GetTextLines() const;
    // The same side by side, from top to bottom.
    const Vtl::CArray<Vtl::CArray<CSRect>>& GetTextRows() const;
    // Photographs are full of ink or tones; diagrams side by side are one picture. By left.
    const Vtl::CArray<CSRect>& GetPhotos() const;
    // For each row (or column) of the area, how many of its pixels are probably such content. Null: the page isn't
    // large.
    const Vtl::CArray<int>* GetProbabilityProfile(TProbableContent content, bool isByRows) const;

private:
    CConglomerates buildConglomerates(TConglomeratesKind kind) const;
    CSRect calculateObjectsRect() const;
    CSRect calculateTextRect() const;
    Vtl::CArray<CSRect> collectPhotos() const;
    bool hasTonesAllOver(const CSRect& place) const;
    bool isMostlyInverted(const CSRect& place) const;
    bool isLargePage() const;

    mutable std::optional<CConglomerates> conglomerates[CGK_Count];
    mutable std::optional<CSRect> objectsRect, textRect, contentsRect;
    mutable std::optional<Vtl::CArray<const CAdditionalTextBlock*>> textBlocks;
    mutable std::optional<Vtl::CArray<const CLineFragment*>> textLines;
    mutable std::optional<Vtl::CArray<Vtl::CArray<CSRect>>> textRows;
    mutable std::optional<Vtl::CArray<CSRect>> photos;
    mutable std::map<std::pair<TProbableContent, bool>, Vtl::CArray<int>> profiles;
};

}
