#pragma once

#include "Models/DocumentModelInstance.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/UnconstrainedText.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

// What the steps of reading a page of pictures hand on to each other.

namespace Velmora {

// What is known of the page before the first picture is formed. All steps read it, none changes it.
//
//     const CPicturesPage page = DescribePicturesPage(context);
struct CPicturesPage {
    explicit CPicturesPage(const CDocumentModelContext& context)
        : Context(context), Content(*context.PageObjects->GetContent())
    {
    }

    const CDocumentModelContext& Context; // lent
    const CPageContent& Content;

    // Pictures of the source document in the region: words of the page, and others that only have the picture's place.
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> XPictures;
    Vtl::CArray<CRegionPtr> Seeds; // connected areas that certainly belong to pictures, the largest first
    // The text outside the seeds; never null.
    Vtl::CPtr<const CLineFragments> DarkLines = new CLineFragments, LightLines = new CLineFragments;
    int TextHeight = -1;    // of a usual line, in pixels; always known once the lines are
    CSeparatorsBoxes Boxes; // the largest first
};

// Without any seed the page has no pictures, and nothing else is found out about it.
CPicturesPage DescribePicturesPage(const CDocumentModelContext& context);

// The words that are wholly in the area, light ones or dark ones.
CWords CollectWordsInside(const CPageContent& content, const Image::IRegion& area, bool isInverted);

// A picture as it grows, is joined with others, and takes in what lies on it.
struct CComplexPictureRegion {
    CSRect Rect; // around the region
    CRegionPtr Region;
    bool IsRectangular = false; // the region fills the rectangle
    bool HasText = false;
    CWords Objects = {}; // pictures of the source document that it holds; some may stand there twice
    CUnconstrainedTexts Texts = {};
    CTables Tables = {};
};
using CComplexPictureRegions = Vtl::CArray<CComplexPictureRegion>;

struct CNestedBlock {
    Vtl::CPtr<CFoundBlock> Block;
    bool LiesOnPicture = false;
};

// How a part of the page outside the pictures was read.
struct CNestedAnalysis {
    CDocumentModelContext Context;
    Vtl::CPtr<CDocumentModelInstance> Instance = nullptr;
    Vtl::CArray<CNestedBlock> Blocks = {}; // those of the instance that are kept
};
using CNestedAnalyses = Vtl::CArray<CNestedAnalysis>;

}
