#!/usr/bin/env python3
"""grounds.py FOLDER: keeps what lies behind each drawn screen of that folder as a picture in ../art/shapes/grounds.svg, by the drawing's name.
A screen shows it with the line "ground NAME"."""
import copy, glob, os, re, sys
import xml.etree.ElementTree as ET

SVG = 'http://www.w3.org/2000/svg'
ET.register_namespace('', SVG)
target = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../art/shapes/grounds.svg')
known, out, defs = {}, ET.Element('{%s}svg' % SVG), ET.Element('{%s}defs' % SVG)
out.append(defs)

for file in sorted(glob.glob(os.path.join(sys.argv[1], '*.svg')), key=lambda file: file[:-4]):
    name, root = os.path.splitext(os.path.basename(file))[0], ET.parse(file).getroot()
    ground = next((e for e in root if e.get('id') == 'ground'), None)
    shapes = [] if ground is None else [e for e in ground if not e.tag.endswith('defs')]
    if len(shapes) < 3 or any(e.tag.endswith('}g') for e in shapes[:1]): continue     # one colour, or one of the grounds that many share
    text = ET.tostring(ground, encoding='unicode')
    if text in known: continue
    known[text] = name
    ids, wanted = {e.get('id'): e for e in root.iter() if e.get('id')}, [ground]
    group = ET.SubElement(out, '{%s}g' % SVG, {'data-size': '1920 1080', 'id': name})
    needed = {}
    while wanted:
        for found in re.findall(r'(?:url\(#|href="#)([^)"]+)', ET.tostring(wanted.pop(), encoding='unicode')):
            if found in needed or found not in ids: continue
            needed[found] = ids[found]
            wanted.append(ids[found])
    own = lambda e: ET.fromstring(re.sub(r'(url\(#|href="#|\bid=")(%s)(?=[)"])' % '|'.join(map(re.escape, needed)), r'\1%s-\2' % name, ET.tostring(e, encoding='unicode'))) if needed else copy.deepcopy(e)
    for e in needed.values(): defs.append(own(e))
    for e in shapes: group.append(own(e))
ET.ElementTree(out).write(target, encoding='unicode')
print(', '.join(known.values()))
