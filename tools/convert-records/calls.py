# Converts calls that name the record, such as OneRecord("hero", {{"tmplId", 7}})->Int("level"), by their text. For tests: the syntax tree doesn't show
# the places of calls within EXPECT_EQ.
#
#     tools/convert-records/calls.py SUBJECT SOURCE...
import collections
import json
import os
import re
import subprocess
import sys

args = sys.argv[1:]
wanted = set(re.findall(r'^    (\w+) = \{', open('data/schemas/' + args[0] + '.lua').read(), re.M))
dump = '''local s = dofile "tools/schemas.lua" "data/schemas"; local out = {}
for tag, x in pairs(s) do out[#out + 1] = tag .. "|" .. (x.like or "") .. "|" .. table.concat(x.columns, " ") .. "|" ..
  (function() local t = {} for i, c in ipairs(x.columns) do t[i] = x.types[c] == "string" and "s" or "n" end return table.concat(t) end)() end
print(table.concat(out, "\\n"))'''
schemas = {}
for line in subprocess.run(['luajit', '-e', dump], capture_output=True, text=True).stdout.split('\n'):
    if '|' in line:
        tag, like, columns, types = line.split('|')
        schemas[tag] = dict(like=like or None, columns=columns.split(), types=dict(zip(columns.split(), types)))
subject = {}
for f in sorted(os.listdir('data/schemas')):
    for tag in re.findall(r'^    (\w+) = \{', open('data/schemas/' + f).read(), re.M): subject[tag] = f[:-4]

texts = {}
def text(file): return texts[file]
def split(s, start, end):
    """The ranges between commas of s[start:end], outside brackets and texts."""
    parts, depth, i, begin = [], 0, start, start
    while i < end:
        c = s[i:i + 1]
        if c == b'"':
            i += 1
            while s[i:i + 1] != b'"': i += 2 if s[i:i + 1] == b'\\' else 1
        elif c in b'([{' and c: depth += 1
        elif c in b')]}' and c: depth -= 1
        elif c == b',' and depth == 0: parts.append((begin, i)); begin = i + 1
        i += 1
    if s[begin:end].strip(): parts.append((begin, end))
    out = []
    for a, b in parts:
        while s[a:a + 1].isspace(): a += 1
        while s[b - 1:b].isspace(): b -= 1
        out.append((a, b))
    return out

class Left(Exception): pass
def fieldsOf(file, tag, a, b):
    s, fields = text(file), []
    if s[a:a + 1] != b'{': raise Left('fields in a variable')
    for x, y in split(s, a + 1, b - 1):
        pair = split(s, x + 1, y - 1)
        name = re.fullmatch(rb'"(\w+)"', s[pair[0][0]:pair[0][1]]) if s[x:x + 1] == b'{' and len(pair) == 2 else None
        if not name: raise Left('fields in a variable')
        name = name[1].decode()
        if name != 'dataId' and name not in schemas[tag]['types']: raise Left("a column of the server's own")
        fields.append((name, pair[1]))
    order = ['dataId'] + schemas[tag]['columns']
    return sorted(fields, key=lambda f: order.index(f[0]))


cpp = lambda c: b'new_' if c == 'new' else c.encode()
call = re.compile(rb'\b(OneRecord|GetRecord|AllRecords|FindOne|FindOrThrow|Find|All|DeleteAll|Add)\("(\w+)"')
def closing(s, i):
    d = 0
    while True:
        c = s[i:i + 1]
        if c == b'"':
            i += 1
            while s[i:i + 1] != b'"': i += 2 if s[i:i + 1] == b'\\' else 1
        elif c in (b'(', b'[', b'{'): d += 1
        elif c in (b')', b']', b'}'):
            d -= 1
            if d == 0: return i
        i += 1
count = 0
for file in args[1:]:
    s, at = open(file, 'rb').read(), 0
    while True:
        m = call.search(s, at)
        if not m: break
        at = m.end()
        name, tag = m[1].decode(), m[2].decode()
        if tag not in wanted or b'//' in s[s.rfind(b'\n', 0, m.start()) + 1:m.start()]: continue
        texts[file] = s
        open_ = m.end() - len(m[2]) - 3
        close = closing(s, open_)
        parts = split(s, open_ + 1, close)[1:]
        try:
            if len(parts) > 1: raise Left()
            if parts and name not in ('GetRecord', 'Find'):
                inner = b'{' + b', '.join(b'.' + cpp(n) + b' = ' + s[a:b] for n, (a, b) in fieldsOf(file, tag, *parts[0])) + b'}'
            else: inner = s[parts[0][0]:parts[0][1]] if parts else b'{}' if name == 'Add' else b''
        except Left: continue
        new = s[m.start():open_] + b'<record::' + m[2] + b'>(' + inner + b')'
        rest = s[close + 1:]
        read = re.match(rb'(\s*)(->|\.)(Int|Text)\("(\w+)"\)', rest)
        if read and read[4].decode() in schemas[tag]['types']: rest = read[2] + cpp(read[4].decode()) + b'()' + rest[read.end():]
        s = s[:m.start()] + new + rest
        at = m.start() + len(b'X('); count += 1
    if s != open(file, 'rb').read():
        line = b'#include "record/' + args[0].encode() + b'.h"\n'
        if line not in s:
            i = s.index(b'#include "'); s = s[:i] + line + s[i:]
        open(file, 'wb').write(s)
print(count)
