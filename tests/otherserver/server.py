"""A second game server, written from docs/protocol.md alone. It lets players into their city.

server.py GAME RESOURCES    starts the client, and fails unless the client shows the city
server.py RESOURCES         prints its port and serves every client that connects
"""
import json, os, socket, struct, subprocess, sys, tempfile, time

if len(sys.argv) not in (2, 3) or sys.argv[1].startswith("-"):
    sys.exit(__doc__)
resources = sys.argv[-1]
schemas = json.load(open(resources + "/config/datastruct/structs.json"))
TAG = dict(line.rstrip(",\n").split("=") for line in open(resources + "/config/messagetags.lua") if "=" in line)
TAG = {name: int(number) for name, number in TAG.items()}
PLAYER = 5001


def frame(tag, *values):
    body = struct.pack("<i", tag)
    for value in values:
        if isinstance(value, str):
            text = value.encode()
            body += b"s" + struct.pack("<I", len(text)) + text
        else:
            body += b"i" + struct.pack("<q", value)
    return struct.pack("<I", len(body)) + body


def receive(connection):
    try:
        return connection.recv(65536)
    except TimeoutError:
        return b""


def messages(connection):
    waiting = b""
    while received := receive(connection):
        waiting += received
        while len(waiting) >= 4 and len(waiting) >= 4 + (size := struct.unpack("<I", waiting[:4])[0]):
            body, waiting = waiting[4 : 4 + size], waiting[4 + size :]
            values, at = [], 4
            while at < len(body):
                if body[at : at + 1] == b"s":
                    length = struct.unpack_from("<I", body, at + 1)[0]
                    values.append(body[at + 5 : at + 5 + length].decode())
                    at += 5 + length
                else:
                    values.append(struct.unpack_from("<q" if body[at : at + 1] == b"i" else "<d", body, at + 1)[0])
                    at += 9
            yield struct.unpack("<i", body[:4])[0], values


def structtag(fields):
    tag = 0
    for field in fields:
        tag += 1 if field["type"] == "number" else 2
        for byte in field["name"].encode():
            tag = ((tag << 4) + byte + (tag >> 28)) & 0xFFFFFFFF
    return tag


def records(**some):
    values = [0, len(some)]
    for name, rows in some.items():
        fields = schemas[name]["fields"]
        values += [name, structtag(fields), len(rows)]
        for number, row in enumerate(rows, 1):
            values.append(number)
            values += [row.get(f["name"], 0 if f["type"] == "number" else "") for f in fields]
    return frame(TAG["MsgTpLogicSyncData"], *values, 0)


def serve(connection):
    """Whether the player's city is shown, and goes on for a while."""
    arrived = 0
    for tag, values in messages(connection):
        if arrived and time.monotonic() > arrived + 5:
            break
        name = next((name for name in TAG if TAG[name] == tag), tag)
        print(name, values if tag != TAG["MsgTpChannelLogin"] else values[:1], flush=True)
        if tag == TAG["MsgTpChannelLogin"]:
            connection.sendall(frame(tag, 0, 0, PLAYER))
            connection.sendall(
                records(
                    player=[{"level": 5, "name": "Anna", "gold": 1000}],
                    dsplayerinfo=[{"infoPlayerId": PLAYER}],
                    map=[{"mapId": 1, "inCity": 1}],
                    openfunc=[{"value0": 4294967295}],
                    homebuilding=[{"tmplId": 1, "level": 1}],
                )
            )
            connection.sendall(frame(TAG["Base_TimeSync"], int(time.time()), 0))
        elif tag == TAG["Base_TimeSync"]:
            connection.sendall(frame(tag, int(time.time()), 0))
        elif tag == TAG["BugReport"]:
            return False
        elif tag == TAG["Map_InCity"] and values == [1]:
            arrived = time.monotonic()
            connection.settimeout(5)
        elif tag not in (TAG["Map_InCity"], TAG["Map_PosMove"]):
            connection.sendall(frame(TAG["MsgError"], "功能暂未开启", tag))
    return arrived > 0


door = socket.create_server(("127.0.0.1", 0))
port = door.getsockname()[1]
if len(sys.argv) == 2:
    print("listens on port", port, flush=True)
    while True:
        serve(door.accept()[0])
with tempfile.TemporaryDirectory() as folder:
    surroundings = dict(os.environ, SDL_VIDEODRIVER="offscreen", SDL_AUDIODRIVER="dummy", GAME_DATA=folder)
    game = subprocess.Popen([sys.argv[1], "--server", f"localhost:{port}", "--account", "anna"], env=surroundings)
    door.settimeout(60)
    try:
        line = door.accept()[0]
        line.settimeout(60)
        arrived = serve(line)
    finally:
        game.kill()
        game.wait()
sys.exit(0 if arrived else "the client hasn't shown the player's city")
